/*
 * Sends the figures left in the session by the simulator to the server and shows the tax under
 * both regimes. The button leads back to the simulator to choose one.
 */
import { sessionVars } from '#base/vars'
import { returnTo } from '#frame/pages'
import { html, t } from '#frame/view'
import { quiet } from '#server/servers'
import { Following } from '#ui/following'
import { HandedPage } from '#ui/handedPage'
import { regimesCompared } from './comparison'
import { calculatTax } from './simulator.server'

/** The tax on the figures that the simulator has handed over. */
export default class CalculateTax extends HandedPage<string> {
  /**
   * Read once, when the page is created; it is undefined if the session holds no payroll data.
   */
  protected readonly given = sessionVars.payroll?.taxCalculationDataPayload
  protected readonly list = 'taxSimulatorLayout'
  private comparison = new Following(
    this,
    () => this.given,
    dataSet => calculatTax(dataSet, quiet),
  )

  override render() {
    return html`
      <main class="app-main">${this.comparison.show(regimesCompared)}</main>
      <section class="app-actions">
        <button class="btn btn-primary w-100" @click=${() => returnTo(this.list)}>${t('Choose a regime')}</button>
      </section>`
  }
}
