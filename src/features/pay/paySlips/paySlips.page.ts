import { settings } from '#base/settings'
import { sessionVars } from '#base/vars'
import { html, nothing, t, View } from '#frame/view'
import { Following } from '#ui/following'
import { downloadDocument } from '#ui/savedDocument'
import { section } from '#ui/section'
import { usually } from '#ui/usually'
import { FinancialYears } from '../financialYears'
import { getPaySlipYears } from '../financialYears.server'
import { aprilToMarch, lastMonth, monthName, monthSelect } from './months'
import { getPaySlipLines } from './paySlips.server'
import { monthlySlip, noSlips, slipLines } from './slips'

declare global {
  interface Pages {
    paySlips: PaySlips
  }
}

/** Last month's pay, and each month's slip to download. */
export default class PaySlips extends View {
  @usually(lastMonth) private month!: string

  private hasLines = !settings.isAmbraApp && !sessionVars.aus
  private years = new FinancialYears(this, getPaySlipYears)
  private lines = new Following(
    this,
    () => this.hasLines && this.years.year && { year: this.years.year, month: this.month },
    getPaySlipLines,
  )

  override render() {
    return html`<main class="app-main stack">${this.years.show(() => this.year(), { empty: noSlips() })}</main>`
  }

  private year() {
    const chooseMonth = (month: string) => {
      this.month = month
    }
    return html`
      <div class="row g-2">
        <div class="col">${this.years.select()}</div>
        ${this.hasLines ? html`<div class="col">${monthSelect(aprilToMarch, this.month, chooseMonth)}</div>` : nothing}
      </div>
      ${this.hasLines ? slipLines(this.lines, monthName(this.month)) : nothing}
      ${section(
        { title: t('Download a payslip') },
        html`<div class="list-group">${aprilToMarch.map(month => this.download(month))}</div>`,
      )}`
  }

  private download(month: string) {
    return html`<button
      class="list-group-item list-group-item-action"
      @click=${() => downloadDocument(this, monthlySlip(this.years.chosen!, month))}
    >
      <span class="icon"><i class="bi bi-file-earmark-pdf"></i></span>
      <span><b>${monthName(month)}</b></span>
      <i class="bi bi-download"></i>
    </button>`
  }
}
