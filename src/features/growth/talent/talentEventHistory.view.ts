/*
 * Lists the events of a person's time in the company, each with its name, day and description. The
 * events are loaded for the employee code in the options and drawn by one row function, in the
 * order in which they arrive.
 */
import { dotted } from '#base/lines'
import { html, t, View } from '#frame/view'
import { dayName } from '#ui/dayName'
import { Following } from '#ui/following'
import { icon } from '#ui/icon'
import { section } from '#ui/section'
import { type EmployeeEvent, getEmployeeEventHistory } from './talent.server'

const row = ({ eventName, effectiveDate, description }: EmployeeEvent) => html`<li class="list-group-item">
  <span class="icon"><i class="bi bi-signpost"></i></span>
  <span><b>${eventName}</b><small>${dotted(dayName(effectiveDate), description)}</small></span>
</li>`

/** The steps of a person's way in the company. */
export default class TalentEventHistory extends View<{ employeeCode: string }> {
  /**
   * The code is read through a function, so it is taken from the current options and not fixed at
   * creation.
   */
  private events = new Following(this, () => this.options.employeeCode, getEmployeeEventHistory)

  override render() {
    return section(
      { title: t('Event history') },
      this.events.show(events => html`<ul class="list-group">${events.map(row)}</ul>`, {
        empty: { icon: icon('signpost'), title: t('No events yet') },
      }),
    )
  }
}
