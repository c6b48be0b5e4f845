import { financialYear } from '#base/days'
import { sessionVars } from '#base/vars'
import { trackView } from '#device/analytics'
import { idBanner } from '#features/account/identity/idBanner'
import { html, nothing, state, View } from '#frame/view'
import { regimesCompared } from './comparison'
import { Simulator } from './simulator'
import { type Comparison, calculatTax } from './simulator.server'

declare global {
  interface SessionVars {
    isInvTaxRegimePopupShown: boolean
  }
}

/** The tax simulator of the menu, which shows its result under the figures. */
export default class TaxRegime extends View {
  /** Shown as long as the figures are those of `dataSet`. */
  @state() private result?: { dataSet: string; comparison: Comparison }

  private simulator = new Simulator(this)

  /** The figures of one year are none for the next. */
  override recordName() {
    return `tax regime ${financialYear().name}`
  }

  override init() {
    sessionVars.isInvTaxRegimePopupShown = false
    trackView('tax_regime_layout')
  }

  private calculateTax = async () => {
    const dataSet = this.simulator.dataSet()
    this.result = { dataSet, comparison: await calculatTax(dataSet) }
    this.simulator.letGo()
    await this.updateComplete
    this.querySelector('#taxResult')?.scrollIntoView({ block: 'center' })
  }

  override render() {
    const { simulator, result } = this
    return simulator.show(
      ({ attributes }) => ({
        details: attributes.map(({ name, value }) => [name, value]),
        onCalculate: this.calculateTax,
        between:
          result && result.dataSet === simulator.dataSet()
            ? html`<div id="taxResult">${regimesCompared(result.comparison)}</div>`
            : nothing,
      }),
      idBanner(),
    )
  }
}
