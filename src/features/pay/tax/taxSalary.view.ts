/*
 * Shows one salary month at a time, with buttons to its neighbours, a table of its pay heads and a
 * popup that explains them. Only the chosen month's text is kept; the month itself is looked up on
 * each render, so new rows take effect at once.
 */
import { formatDate, readDate } from '#base/dates'
import { showPopup } from '#frame/popups'
import { html, state, t, View } from '#frame/view'
import { payTable } from '../payLines'
import type { SalaryMonth } from './tax.server'

/** A year's salary month by month, from the latest on. */
export default class TaxSalary extends View<{ months: SalaryMonth[] }> {
  override className = 'stack'
  @state() private chosen?: string

  override render() {
    const { months } = this.options
    // A month that was not chosen, or is not in this list, falls back to the last. The list must
    // not be empty, as the `!` assumes.
    const shown = months.find(({ month }) => month === this.chosen) ?? months.at(-1)!
    const at = months.indexOf(shown)
    // At either end the neighbour is undefined, which disables the button.
    const step = (label: string, sign: unknown, to?: SalaryMonth) => {
      const go = () => {
        this.chosen = to?.month
      }
      return html`<button class="btn btn-icon" aria-label=${label} ?disabled=${!to} @click=${go}>${sign}</button>`
    }
    const explain = () => showPopup('taxTerminology', { heads: shown.salary })
    return html`
      <div class="d-flex align-items-center justify-content-between">
        ${step(t('Previous month'), html`<i class="bi bi-chevron-left"></i>`, months[at - 1])}
        <h2 aria-live="polite">${formatDate(readDate(shown.month), { month: 'long', year: 'numeric' })}</h2>
        ${step(t('Next month'), html`<i class="bi bi-chevron-right"></i>`, months[at + 1])}
      </div>
      ${payTable(shown.salary.map(({ payheadCode, type, amount }) => ({ name: payheadCode, type, amount })))}
      <button class="btn btn-light" @click=${explain}><i class="bi bi-info-circle"></i>${t('Terminology')}</button>`
  }
}
