/*
 * Lists the slips of one financial year, with a button to save each. The year comes from the
 * select, or is the running one until a choice is made; the choice is state, so making it renders
 * the list anew. The years offered and the months listed both depend on the retirement passed in.
 */
import { type Day, financialYear, today } from '#base/days'
import { html, state, t, View } from '#frame/view'
import { select } from '#ui/choices'
import { sheet } from '#ui/sheet'
import { emptyState } from '#ui/states'
import { downloadPaySlipDetail, monthAndYear } from './documents'
import { cutOffDays, getMonths, yearsSince } from './months'

const slipRow = (month: Day) => html`
  <li class="list-group-item flex-wrap justify-content-between px-0">
    <b>${monthAndYear(month)}</b>
    <button class="btn btn-light" aria-label="${t('Save')}: ${monthAndYear(month)}" @click=${() => downloadPaySlipDetail(month)}>
      <i class="bi bi-download"></i>${t('Save')}
    </button>
  </li>`

/** The pension slips of a financial year. */
export default class AllSlips extends View<{ retired: Day | undefined }> {
  /**
   * Undefined until the select is used, which also tells the render which cut-off day applies.
   */
  @state() private chosenYear?: number

  override render() {
    const { retired } = this.options
    const year = this.chosenYear ?? financialYear().year
    // On 15 December the running year lists December at opening, but ends with November once that
    // year is chosen by hand.
    const cutOffDay = this.chosenYear ? cutOffDays.afterChoice : cutOffDays.atOpening
    // For the year 2024 and a retirement on 30 September 2024, a past year gives September 2024 to
    // March 2025.
    const months = getMonths(year, { retired, today: today(), cutOffDay })
    return sheet(this, {
      title: t('Pension slips'),
      body: html`<div class="form">
        ${select({
          id: 'pension_year',
          label: t('Financial year'),
          value: year,
          choices: yearsSince(retired, today()).map(value => ({ value, label: `${value}-${value + 1}` })),
          onChange: chosen => {
            this.chosenYear = Number(chosen)
          },
        })}
        ${
          months.length
            ? html`<ul class="list-group">${months.map(slipRow)}</ul>`
            : emptyState({ title: t('No slip in this year yet'), text: t('Choose an earlier year.') })
        }
      </div>`,
    })
  }
}
