/*
 * Shows the popup behind the info button of the attendance card: a row for each mark of the
 * calendar, with its label and a sentence on what it means. Marks and labels come from `meanings`,
 * which also sets their order; the sentences are kept here.
 */
import { html, t, View } from '#frame/view'
import { type DayStatus, meanings } from '#ui/monthCalendar'
import { sheet } from '#ui/sheet'

/**
 * A status without a sentence here gets no row, as `render` filters by these keys.
 */
const explanations: Partial<Record<DayStatus, string>> = {
  present: 'You were at work.',
  half: 'You were at work for half of the day.',
  approved: 'Your request for this day was approved.',
  mixed: 'For example, half a day of leave and half a day at work.',
  absent: 'No attendance was found. You can regularize the day.',
  leave: 'Your leave was approved.',
  off: 'Your weekly day off.',
  holiday: 'The company is closed.',
  pending: 'Your request is waiting for a decision.',
}

/** What the marks of the attendance calendar mean. */
export default class AttendanceLegend extends View {
  override render() {
    return sheet(this, {
      title: t('What the marks mean'),
      body: html`${meanings
        .filter(([status]) => status in explanations)
        .map(
          ([status, label]) => html`<div class="item px-0">
          <span class="icon" data-day=${status} aria-hidden="true"></span>
          <span><b>${t(label)}</b><small>${t(explanations[status] ?? '')}</small></span>
        </div>`,
        )}`,
    })
  }
}
