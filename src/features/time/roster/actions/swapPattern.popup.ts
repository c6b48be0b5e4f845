/*
 * Lists one employee's shift for each day from today to thirteen days ahead, a row per day. The
 * shifts are read from the employee in the options, and nothing is fetched or sent. The range is
 * worked out anew at each render, so it follows the current day.
 */
import { addDays, eachDay, today } from '#base/days'
import { html, t, View } from '#frame/view'
import { dayInWords } from '#ui/dayStepper'
import { sheet } from '#ui/sheet'
import { rosterPerson, shiftLabel, shiftOn } from '../parts'
import type { RosterEmployee } from '../roster.server'

/** A person's shifts of the next two weeks. */
export default class SwapPattern extends View<{ employee: RosterEmployee }> {
  override render() {
    const { employee } = this.options
    return sheet(this, {
      title: t('Swap Pattern'),
      body: html`
        <div class="item px-0">${rosterPerson(employee)}</div>
        <table class="table" tabindex="0" aria-label=${t('Coming shifts')}>
          <tbody>
            ${eachDay(today(), addDays(today(), 13)).map(
              day => html`<tr>
                <th class="fw-normal" scope="row">${dayInWords(day)}</th>
                <td>${shiftLabel(shiftOn(employee, day))}</td>
              </tr>`,
            )}
          </tbody>
        </table>`,
    })
  }
}
