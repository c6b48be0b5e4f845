/*
 * Frames the user's rewards once the configuration has come. With `gemsFlow` the navigation makes
 * way for a button at the foot that opens the popup for giving a gem.
 */
import { showPopup } from '#frame/popups'
import { view } from '#frame/slot'
import { html, nothing, t, View } from '#frame/view'
import { Fetched } from '#ui/states'
import { dashboardConfiguration } from '../configuration'

/** The user's own rewards. */
export default class RnrDashboardLayout extends View {
  private configuration = new Fetched(this, dashboardConfiguration)

  override render() {
    // Undefined until the configuration is there, so the button doesn't show too early.
    const gemsFlow = this.configuration.value?.menuOptionFlag.gemsFlow
    return html`
      <main class="app-main">
        ${this.configuration.show(() => html`${gemsFlow ? nothing : view('rnrNavigationView')} ${view('rnrDashboardView')}`)}
      </main>
      ${
        gemsFlow
          ? html`<div class="app-actions">
              <button class="btn btn-primary w-100" @click=${() => showPopup('rnrAllocateGemPopup')}>
                <i class="bi bi-gem"></i>${t('Give a gem')}
              </button>
            </div>`
          : nothing
      }`
  }
}
