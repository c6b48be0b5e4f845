/*
 * Lists the leave balances that came with the separation's details, and below them a row that
 * opens the attendance page. The row is there even without balances, when an empty state replaces
 * the table.
 */
import { html, t } from '#frame/view'
import { actionRow } from '#ui/actionRow'
import { icon } from '#ui/icon'
import { emptyState } from '#ui/states'
import { table } from '#ui/table'
import type { SeparationDetails } from '../separation.server'
import { SeparationPage } from '../separationPage'

/**
 * The numbers fall back with ??, so a balance of 0 is shown as 0 and only a missing one as "--".
 * The name falls back with ||, so an empty one also becomes the general word for leave.
 */
const balances = (rows: SeparationDetails['leaveDetails']) => html`<div class="card card-body py-2">
  ${table({
    label: t('Leave details'),
    rows,
    columns: [
      { label: t('Leave type'), cell: ({ leaveType }) => leaveType || t('Leave') },
      { label: t('Applied'), cell: ({ appliedBalance }) => appliedBalance ?? '--', isNumber: true },
      { label: t('Balance'), cell: ({ baLance }) => baLance ?? '--', isNumber: true },
    ],
  })}
</div>`

/** The leave that the employee has left, and the way to their attendance. */
export default class LeaveDetails extends SeparationPage {
  protected readonly viewLabel = 'e-Sep-LeaveDetails'
  protected override readonly tab = 'eResignLeaveDetails'

  protected content({ leaveDetails }: SeparationDetails) {
    const getAttendanceView = () => this.open('eSeparationAttendanceView')
    return html`
      ${leaveDetails.length ? balances(leaveDetails) : emptyState({ icon: icon('sun'), title: t('No leave balances') })}
      <div class="list-group">
        ${actionRow(icon('calendar2-week'), 'Attendance', 'Day by day, for each month', getAttendanceView)}
      </div>`
  }
}
