import { html, t, View } from '#frame/view'
import { sheet } from '#ui/sheet'
import type { Okr } from '../okr.server'
import { okrLine } from '../parts'

/** The objectives above one. */
export default class OkrShowAlignment extends View<{ data: Okr[] }> {
  override render() {
    return sheet(this, {
      title: t('Alignment'),
      body: html`<ul class="list-group">
        ${this.options.data.map(okr => html`<li class="list-group-item">${okrLine(okr)}</li>`)}
      </ul>`,
    })
  }
}
