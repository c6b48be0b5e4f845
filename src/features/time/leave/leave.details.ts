/*
 * Tells the approvals how to describe and open leave and leave encashment requests. For a leave,
 * told loads the transaction and turns it into labelled facts; it gives nothing if the start date
 * or the days are missing or a file is attached. Encashment requests open in a popup or, while
 * pending, on the page where they are decided.
 */
import { inOneLine } from '#base/lines'
import { shortDay } from '#features/approvals/card'
import type { RequestDetails } from '#features/approvals/details'
import type { ApprovalRecord } from '#features/approvals/record'
import { navigate } from '#frame/pages'
import { showPopup } from '#frame/popups'
import { t } from '#frame/view'
import { getLeaveTransaction } from './leaveApproval.server'

/** "Mon 25 Jan, Second Half"; a full day needs no word. */
const dayAndPart = (day: string | undefined, part: string) =>
  day && inOneLine(shortDay(day), part !== 'Full Day' && t(part))

async function told(record: ApprovalRecord) {
  const { Table1: leave } = await getLeaveTransaction(record)
  // A paper wants to be read.
  if (!leave?.StartDate || !leave.NoOfDays || leave.FileName) return
  const { LeaveType, StartDate, StartDayPart, EndDate, EndDayPart, NoOfDays, PayOption } = leave
  // The set drops a repeat: one full day gives "Mon 25 Jan" once, while differing ends are joined
  // with "to". A missing end is filtered out below.
  const ends = new Set([dayAndPart(StartDate, StartDayPart), dayAndPart(EndDate, EndDayPart)])
  return {
    Type: LeaveType,
    Date: [...ends].filter(Boolean).join(` ${t('to')} `),
    'Day(s) Applied': `${NoOfDays} ${t(NoOfDays === 1 ? 'day' : 'days')}`,
    'Opt for Payment': PayOption,
  }
}

const rows: RequestDetails[] = [
  { module: 'lms', told, open: requestModel => showPopup('leaveApproval', { requestModel }) },
  {
    module: 'lms',
    subModule: 'leaveencashment',
    open: requestModel => showPopup('attendanceRequest', { requestModel }),
  },
  {
    module: 'lms',
    subModule: 'leaveencashment',
    // What is decided has left the page on which one decides.
    fits: ({ approvalStatusString }) => approvalStatusString === 'Pending',
    open: ({ requestId }) => navigate(`leaveEncashment/decide/${requestId}`),
  },
]

export default rows
