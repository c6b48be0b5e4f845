import { html, t, View } from '#frame/view'
import { meanings } from '#ui/monthCalendar'
import { sheet } from '#ui/sheet'

declare global {
  interface Popups {
    attendancelegend: AttendanceLegend
  }
}

const explanations = {
  present: 'You were at work, or away on duty.',
  absent: 'No attendance was found. You may regularize the day.',
  leave: 'Your leave was approved.',
  off: 'Your weekly day off.',
  holiday: 'The company is closed.',
  pending: 'A request of yours waits for a decision.',
}

/** What the marks of the attendance calendar mean. */
export default class AttendanceLegend extends View {
  override render() {
    return sheet(this, {
      title: t('What the marks mean'),
      body: html`${meanings.map(
        ([status, label]) => html`<div class="item px-0">
          <span class="icon" data-day=${status} aria-hidden="true"></span>
          <span><b>${t(label)}</b><small>${t(explanations[status])}</small></span>
        </div>`,
      )}`,
    })
  }
}
