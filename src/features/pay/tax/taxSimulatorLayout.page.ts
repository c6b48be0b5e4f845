import { financialYear } from '#base/days'
import { sessionVars } from '#base/vars'
import { navigate } from '#frame/pages'
import { showSecondPopup, tell } from '#frame/popups'
import { html, t, View } from '#frame/view'
import { Simulator } from './simulator'
import type { Simulation } from './simulator.server'

declare global {
  interface Pages {
    taxSimulatorLayout: TaxSimulatorLayout
  }
  interface SessionVars {
    /** The figures to calculate with. */
    payroll: { taxCalculationDataPayload: string }
  }
}

const details = [
  'Employee Name',
  'Employee Code',
  'PAN No.',
  'Designation',
  'Department',
  'Date of joining',
  'Location',
  'Grade',
  'Company',
]

const showTaxRegimeHistory = (historyData: Simulation['historyData']) =>
  historyData.length
    ? showSecondPopup('taxRegimeHistoryPopup', { mode: 'history', historyData })
    : tell('Tax simulator history data not available.')

/** The tax simulator behind the tax page: it has the history, and a page of its own for the result. */
export default class TaxSimulatorLayout extends View {
  private simulator = new Simulator(this, () => `tax simulator ${financialYear().name}`)

  private calculateTax = () => {
    sessionVars.payroll = { taxCalculationDataPayload: this.simulator.dataSet({ withShown: true }) }
    navigate('openCalculateTaxPage')
  }

  override render() {
    return this.simulator.show(({ historyData }) => ({
      details: details.map(name => [name, this.simulator.attribute(name)]),
      onCalculate: this.calculateTax,
      between: html`<div class="list-group mt-3">
        <button class="list-group-item list-group-item-action" @click=${() => showTaxRegimeHistory(historyData)}>
          <span class="icon"><i class="bi bi-clock-history"></i></span>
          <span><b>${t('History')}</b><small>${t('The regimes that you have submitted')}</small></span>
          <i class="bi bi-chevron-right"></i>
        </button>
      </div>`,
    }))
  }
}
