import { type Day, isDay } from '#frame/days'
import { alert } from '#frame/popups'
import { textMessages } from '#frame/texts'
import { html, nothing, state, t, View } from '#frame/view'
import { dayStepper } from '#ui/dayStepper'
import { monthCalendar } from '#ui/monthCalendar'
import { oneDay } from './rules'
import { dayShown, lastDay, reach, renewPhotos, roster } from './store'

declare global {
  interface Views {
    rosterDay: RosterDay
  }
}

const outOfReach = 'The roster is not open for this day.'

/** The day that the roster shows, and the ways to another. */
export default class RosterDay extends View<{ hasCalendar: boolean; onChosen: () => void }> {
  /** YYYY-MM, where the calendar has left the day's month. */
  @state() private month?: string
  private roster = roster().watch(this)

  private get limits() {
    return { first: this.roster.rights.BackDatedFromDate ?? '1900-01-01', last: lastDay() }
  }

  private show = async (day: Day) => {
    if (!isDay(day) || day < this.limits.first || day > this.limits.last)
      return alert({ title: t(textMessages.messageTitle.sorry), message: t(outOfReach) })
    this.month = undefined
    this.options.onChosen()
    await reach(oneDay(day))
    roster().set({ currentRosterDate: day })
    renewPhotos()
  }

  override render() {
    const { month = dayShown().slice(0, 7), limits } = this
    return html`<section class="card mb-2 px-2 pt-2">
      ${dayStepper({ date: dayShown(), limits, latest: limits.last, refusal: t(outOfReach), onDate: this.show })}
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
