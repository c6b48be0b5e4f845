/*
 * Shows the news it is given as a list in a sheet, with the version below. It loads nothing
 * itself: `getAppLaunchDetails` fetches the news first and passes them as options.
 */
import { html, t, View } from '#frame/view'
import { icon } from '#ui/icon'
import { sheet } from '#ui/sheet'
import { emptyState } from '#ui/states'
import type { News } from './updates.server'

/** Lists what the installed version brings. */
export default class WhatsNew extends View<{ data: News[]; viewVersion: string }> {
  /**
   * An empty list gets a message in its place; the version line stands outside that choice and
   * appears either way.
   */
  override render() {
    const { data, viewVersion } = this.options
    return sheet(this, {
      title: t("What's New in this version"),
      body: html`
        ${data.length ? this.list(data) : emptyState({ icon: icon('stars'), title: t('Nothing new in this version') })}
        <p class="small text-center mt-3">${t('Version')} ${viewVersion}</p>`,
    })
  }

  private list = (data: News[]) => html`
    <ul class="list-group">
      ${data.map(
        news => html`<li class="list-group-item">
          <span class="icon">${icon('stars')}</span>
          <span><b>${news.title}</b><small>${news.description}</small></span>
        </li>`,
      )}
    </ul>`
}
