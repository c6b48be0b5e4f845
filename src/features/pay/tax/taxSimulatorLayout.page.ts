/*
 * Puts the shared `Simulator` on a page that has a fixed list of employee details and a way to the
 * history. Calculating happens elsewhere: the figures go into `sessionVars`, and the result page
 * is opened to work with them.
 */
import { financialYear } from '#base/days'
import { sessionVars } from '#base/vars'
import { navigate } from '#frame/pages'
import { showSecondPopup, tell } from '#frame/popups'
import { html, View } from '#frame/view'
import { actionRow } from '#ui/actionRow'
import { icon } from '#ui/icon'
import { Simulator } from './simulator'
import type { Simulation } from './simulator.server'

declare global {
  interface SessionVars {
    /** The figures to calculate with. */
    payroll: { taxCalculationDataPayload: string }
  }
}

/**
 * Each serves both as the label and as the name looked up among the server's attributes, so the
 * spelling must match; an unknown name gives an empty value.
 */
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
    // Stored before navigating, because without figures the result's page leads back to the
    // simulator. Figures that are only shown are sent too.
    sessionVars.payroll = { taxCalculationDataPayload: this.simulator.dataSet({ withShown: true }) }
    navigate('openCalculateTaxPage')
  }

  override render() {
    return this.simulator.show(({ historyData }) => ({
      details: details.map(name => [name, this.simulator.attribute(name)]),
      onCalculate: this.calculateTax,
      between: html`<div class="list-group mt-3">
        ${actionRow(icon('clock-history'), 'History', 'The regimes that you have submitted', () =>
          showTaxRegimeHistory(historyData),
        )}
      </div>`,
    }))
  }
}
