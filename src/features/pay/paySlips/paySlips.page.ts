/*
 * Shows the pay lines of one month and a download button for each finished month of the chosen
 * financial year. The chosen year decides the months, the months decide the shown month, and year
 * and shown month together are the key under which the lines are fetched. Where hasLines is false,
 * the month choice and the lines drop out and the downloads remain.
 */
import { settings } from '#base/settings'
import { sessionVars } from '#base/vars'
import { html, nothing, t, View } from '#frame/view'
import { Following } from '#ui/following'
import { downloadServerDocument } from '#ui/savedDocument'
import { section } from '#ui/section'
import { emptyState } from '#ui/states'
import { usually } from '#ui/usually'
import { FinancialYears } from '../financialYears'
import { getPaySlipYears } from '../financialYears.server'
import { lastMonth, monthName, monthSelect, monthsOver } from './months'
import { getPaySlipLines } from './paySlips.server'
import { monthlySlip, noSlips, slipLines } from './slips'

/** Last month's pay, and each month's slip to download. */
export default class PaySlips extends View {
  @usually(lastMonth) private month!: string

  private hasLines = !settings.isAmbraApp && !sessionVars.aus
  // In April the new year has nothing to show yet.
  private years = new FinancialYears(this, getPaySlipYears, year => !!monthsOver(year).length)
  /**
   * With hasLines false or no month to show, the key is falsy and payslip_details is not asked
   * for.
   */
  private lines = new Following(
    this,
    () => this.hasLines && this.shownMonth && { year: this.years.year, month: this.shownMonth },
    getPaySlipLines,
  )

  private get months() {
    const { chosen } = this.years
    return chosen ? monthsOver(chosen) : []
  }

  /** The month chosen in another year may not be over in this one. */
  private get shownMonth() {
    // The list starts with the latest month. With March chosen in 2025-2026, a change to 2026-2027
    // in December finds no March and shows November.
    return this.months.includes(this.month) ? this.month : this.months[0]
  }

  override render() {
    return html`<main class="app-main stack">${this.years.show(() => this.year(), { empty: noSlips() })}</main>`
  }

  private year() {
    const { months, shownMonth } = this
    const chooseMonth = (month: string) => {
      this.month = month
    }
    // A year without a finished month still gets its year choice, so that the user can move to
    // another year.
    if (!shownMonth) return html`${this.years.select()} ${emptyState(noSlips())}`
    return html`
      <div class="form">
        <div class="row">
          <div class="col">${this.years.select()}</div>
          ${this.hasLines ? html`<div class="col">${monthSelect(months, shownMonth, chooseMonth)}</div>` : nothing}
        </div>
      </div>
      ${this.hasLines ? slipLines(this.lines, monthName(shownMonth)) : nothing}
      ${section(
        { title: t('Download a payslip') },
        html`<div class="list-group">${months.map(month => this.download(month))}</div>`,
      )}`
  }

  private download(month: string) {
    return html`<button
      class="list-group-item list-group-item-action"
      @click=${() => downloadServerDocument(this, monthlySlip(this.years.chosen!, month))}
    >
      <span class="icon"><i class="bi bi-file-earmark-pdf"></i></span>
      <span><b>${monthName(month)}</b></span>
      <i class="bi bi-download"></i>
    </button>`
  }
}
