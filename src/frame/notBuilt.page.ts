import { updateHeader } from './pageHeader'
import { backButtonHandler } from './pages'
import { html, t, View } from './view'

declare global {
  interface Pages {
    notBuilt: NotBuilt
  }
}

export default class NotBuilt extends View<{ page: string }> {
  override init() {
    updateHeader(this.options.page)
  }

  override render() {
    return html`
      <main class="app-main">
        <section class="card state">
          <span class="icon"><i class="bi bi-cone-striped"></i></span>
          <h2>${t('This page is not here yet')}</h2>
          <p>${t('It comes with a later version of the app.')}</p>
          <button class="btn btn-light" @click=${backButtonHandler}>${t('Go back')}</button>
        </section>
      </main>`
  }
}
