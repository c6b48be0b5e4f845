/*
 * Shows a sheet named after the day with the trainings it is given, or a line saying there are
 * none. It filters nothing, so the caller passes that day's events only.
 */
import type { Day } from '#base/days'
import { t, View } from '#frame/view'
import { dayName } from '#ui/dayName'
import { sheet } from '#ui/sheet'
import { eventList } from './eventList'
import type { CalendarEvent } from './trainer.server'

/** The trainings of one day. */
export default class LmsEventInfo extends View<{ data: CalendarEvent[]; eventDate: Day }> {
  override render() {
    const { data, eventDate } = this.options
    return sheet(this, { title: dayName(eventDate), body: eventList(data, t('No trainings on this day')) })
  }
}
