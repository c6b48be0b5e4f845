/*
 * Lets the user choose a financial year and a month, then offers that month's payslip, the year's
 * cumulative one and the month's pay lines. The year lives in `years` and the month in this view;
 * `lines` derives its request from both, so the choices need no fetching code of their own.
 */
import { html, t, View } from '#frame/view'
import { Following } from '#ui/following'
import { savedDocument } from '#ui/savedDocument'
import { usually } from '#ui/usually'
import { FinancialYears } from '../financialYears'
import { getCoreYears } from '../financialYears.server'
import { calendarMonths, lastMonth, monthName, monthSelect } from './months'
import { getPaySlipLines } from './paySlips.server'
import { cumulativeSlip, monthlySlip, noSlips, slipLines } from './slips'

/** A month's lines, with its slip and the year's cumulative one. */
export default class MonthlySlips extends View {
  override className = 'stack'
  /**
   * Starts at the month before today's, which in January is "12".
   */
  @usually(lastMonth) private month!: string

  private years = new FinancialYears(this, getCoreYears)
  private lines = new Following(
    this,
    () => this.years.year && { year: this.years.year, month: this.month },
    getPaySlipLines,
  )

  override render() {
    return this.years.show(() => this.slips(), { empty: noSlips() })
  }

  private slips() {
    const { years, month } = this
    // The assertion relies on `slips` being called only through `years.show`, which has the empty
    // case handed to it separately.
    const year = years.chosen!
    const chooseMonth = (chosen: string) => {
      this.month = chosen
    }
    return html`
      <div class="form">
        <div class="row">
          <div class="col">${years.select()}</div>
          <div class="col">${monthSelect(calendarMonths, month, chooseMonth)}</div>
        </div>
      </div>
      ${savedDocument(this, {
        ...monthlySlip(year, month),
        title: t('Monthly payslip'),
        detail: `${monthName(month)}, ${year.label}`,
        deletedText: t('Payslip deleted'),
      })}
      ${savedDocument(this, {
        ...cumulativeSlip(year),
        title: t('Cumulative payslip'),
        detail: year.label,
        deletedText: t('Cumulative payslip deleted'),
      })}
      ${slipLines(this.lines, monthName(month))}`
  }
}
