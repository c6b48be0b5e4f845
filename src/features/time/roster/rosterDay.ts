/*
 * Lets the user move the roster to another day, with a day stepper and, where the options ask for
 * it, a month calendar. Both controls hand the picked day to `show`, which tells the owner, waits
 * until the day is reached and only then writes it to the shared roster state that the view
 * watches.
 */
import type { Day } from '#base/days'
import { html, nothing, state, type TemplateResult, View } from '#frame/view'
import { dayStepper } from '#ui/dayStepper'
import { monthCalendar } from '#ui/monthCalendar'
import { oneDay } from './rules'
import { dayShown, lastDay, reach, renewPhotos, roster, usualDay } from './store'

interface Options {
  hasCalendar: boolean
  onChosen: () => void
}

class RosterDay extends View<Options> {
  /** YYYY-MM, where the calendar has left the day's month. */
  @state() private month?: string
  private roster = roster().watch(this)

  private show = async (day: Day) => {
    // Forgets the month that the calendar was turned to, so that `render` falls back to the shown
    // day's own: '2024-03-04' gives '2024-03'.
    this.month = undefined
    this.options.onChosen()
    await reach(oneDay(day))
    // Set after the wait, so a failed `reach` leaves the date as it was. The usual day is stored
    // as undefined, not as a date.
    roster().set({ currentRosterDate: day === usualDay() ? undefined : day })
    renewPhotos()
  }

  override render() {
    const { month = dayShown().slice(0, 7) } = this
    return html`<section class="card mb-2 px-2 pt-2">
      ${dayStepper({
        date: dayShown(),
        limits: { first: '1900-01-01', last: '2999-12-31' },
        earliest: this.roster.rights.BackDatedFromDate,
        latest: lastDay(),
        onDate: this.show,
      })}
      ${
        this.options.hasCalendar
          ? html`<div class="pb-2">
          ${monthCalendar({
            month,
            days: undefined,
            chosen: [dayShown()],
            onTap: this.show,
            onMonth: other => {
              this.month = other
            },
          })}
        </div>`
          : nothing
      }
    </section>`
  }
}

customElements.define('hr-roster-day', RosterDay)

/** The day that the roster shows, and the ways to another. */
export const rosterDay = (options: Options): TemplateResult =>
  html`<hr-roster-day class="d-block" .options=${options}></hr-roster-day>`
