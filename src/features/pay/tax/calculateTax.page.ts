import { sessionVars } from '#base/vars'
import { navigate } from '#frame/pages'
import { html, t, View } from '#frame/view'
import { quiet } from '#server/servers'
import { Following } from '#ui/following'
import { regimesCompared } from './comparison'
import { calculatTax } from './simulator.server'

declare global {
  interface Pages {
    calculateTax: CalculateTax
  }
}

/** The tax on the figures that the simulator has handed over. */
export default class CalculateTax extends View {
  private dataSet = sessionVars.payroll?.taxCalculationDataPayload
  private comparison = new Following(
    this,
    () => this.dataSet,
    dataSet => calculatTax(dataSet, quiet),
  )

  override init() {
    if (!this.dataSet) navigate('taxSimulatorLayout', { replace: true })
  }

  override render() {
    return html`
      <main class="app-main">${this.comparison.show(regimesCompared)}</main>
      <section class="app-actions">
        <a class="btn btn-primary w-100" href="#taxSimulatorLayout">${t('Back to the simulator')}</a>
      </section>`
  }
}
