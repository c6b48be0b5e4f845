/*
 * Draws a sheet with the handed objectives in the order given. Each gets a progress bar beneath it
 * unless its knownScore is undefined, so a score of 0 still shows a bar.
 */
import { html, nothing, t, View } from '#frame/view'
import { sheet } from '#ui/sheet'
import type { Okr } from '../okr.server'
import { okrLine, progressBar } from '../parts'

/** The objectives above one. */
export default class OkrShowAlignment extends View<{ data: Okr[] }> {
  override render() {
    return sheet(this, {
      title: t('Alignment'),
      body: html`<ul class="list-group">
        ${this.options.data.map(
          okr => html`<li class="list-group-item d-block p-0">
            <div class="item">${okrLine(okr)}</div>
            ${okr.knownScore === undefined ? nothing : html`<div class="px-3 pb-3">${progressBar(okr)}</div>`}
          </li>`,
        )}
      </ul>`,
    })
  }
}
