/*
 * Draws a notice in place of a page, with one button that leads back, or opens the menu where the
 * address is that of the home page.
 */
import { openMenu } from './menu'
import { updateHeader } from './pageHeader'
import { backButtonHandler, homeAddress } from './pages'
import { html, t, View } from './view'

declare global {
  interface Pages {
    notBuilt: NotBuilt
  }
}

export default class NotBuilt extends View<{ page: string }> {
  /**
   * The header follows the row of the page named in the options, so the title and the marked entry
   * are that page's.
   */
  override init() {
    updateHeader(this.options.page)
  }

  override render() {
    // The first page after a login has nothing before it.
    const isFirst = location.hash.slice(1) === homeAddress()
    return html`
      <main class="app-main">
        <section class="card state">
          <span class="icon"><i class="bi bi-cone-striped"></i></span>
          <h2>${t('This page is not here yet')}</h2>
          <p>${t('It comes with a later version of the app.')}</p>
          <button class="btn btn-light" @click=${isFirst ? openMenu : backButtonHandler}>
            ${isFirst ? t('Open the menu') : t('Go back')}
          </button>
        </section>
      </main>`
  }
}
