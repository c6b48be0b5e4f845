/*
 * Shows the trainer's trainings in a month calendar with a list of that month below. All events
 * are fetched together, and turning to another month just filters them again through eventsOf,
 * without a new request. Tapping or holding a day opens a popup with that day's trainings.
 */
import { type Day, dayOf, thisMonth } from '#base/days'
import { showPopup } from '#frame/popups'
import { html, t, View } from '#frame/view'
import { monthCalendar } from '#ui/monthCalendar'
import { section } from '#ui/section'
import { Fetched } from '#ui/states'
import { usually } from '#ui/usually'
import { lmsToast } from '../alerts'
import { eventList } from './eventList'
import { fetchEvents } from './trainer.server'

/** The trainer's trainings, month by month. */
export default class LMSTrainingCalendarLayout extends View {
  @usually(thisMonth) private month!: string

  private events = new Fetched(this, async () => {
    const events = await fetchEvents()
    if (!events.length && this.events.isLoading)
      lmsToast('No events are available right now.', 'Calendar', 'warning')
    return events
  })

  /** Of a day, or of a month. */
  private eventsOf = (date: string) =>
    this.events.value?.filter(({ timestart }) => dayOf(timestart).startsWith(date)) ?? []

  /**
   * A day without trainings opens the popup as well, with an empty list.
   */
  private showDetailAttendance = (eventDate: Day) =>
    showPopup('lmsEventInfo', { data: this.eventsOf(eventDate), eventDate })

  private calendar = () => {
    // Matching goes by the beginning of the day's text, so a month such as 2031-05 catches
    // 2031-05-17, and a full day catches only itself.
    const events = this.eventsOf(this.month)
    // One mark serves all days; two trainings on the same day share a key in the Map and give one
    // mark.
    const marked = { status: 'present', text: t('Training') } as const
    return html`
      <section class="card p-2">
        ${monthCalendar({
          month: this.month,
          days: new Map(events.map(({ timestart }) => [dayOf(timestart), marked])),
          onTap: this.showDetailAttendance,
          onHold: this.showDetailAttendance,
          onMonth: month => (this.month = month),
        })}
      </section>
      ${section({ title: t('Trainings') }, eventList(events, t('No trainings in this month')))}`
  }

  override render() {
    return html`<main class="app-main">
      ${this.events.show(this.calendar, { failed: t('Unable to fetch calendar events, please try again.') })}
    </main>`
  }
}
