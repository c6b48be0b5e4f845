import { today } from '#base/days'
import { Happening } from '#base/happening'
import { dotted } from '#base/lines'
import { textMessages } from '#base/texts'
import { t } from '#base/translate'
import { attendanceChanged } from '#features/time/attendance/store'
import { confirm, showPopup, showSecondPopup } from '#frame/popups'
import { cancelTransaction, getLeaveSubTypeRules } from './approvals.server'
import { type ApprovalRecord, isOneOf, otherConcerned } from './record'

/** The user has taken a request back, or cancelled a claim that waited for them. */
export const cancelled = new Happening<[ApprovalRecord]>()

/** A trip that was made is closed in the travel history. */
const wasMade = ({ moduleCode, toDate }: ApprovalRecord) =>
  isOneOf(moduleCode, 'travel') && !!toDate && toDate < today()

export const canCancel = (record: ApprovalRecord) =>
  !record.isLocked &&
  (record.approvalStatusString === 'Pending' ||
    (record.approvalStatusString === 'Approved' && !wasMade(record)))

/** What must be known first; a server that refuses does so here, before the user has written a remark. */
const rulesFor = async (record: ApprovalRecord) =>
  isOneOf(record.moduleCode, 'lms') ? await getLeaveSubTypeRules(record) : undefined

async function askForRemark(
  record: ApprovalRecord,
  rules: Awaited<ReturnType<typeof rulesFor>>,
  show = showPopup,
) {
  const isCancelled = await show('cancelClaim', {
    requestId: record.id,
    title: t('Remarks for cancel'),
    details:
      dotted(record.requestDescription, otherConcerned(record)) ||
      t("Are you sure you wan't to cancel the request?"),
    isRemarkNeeded: rules?.IsCancelRemarkMandatory,
    cancel: (remark: string) => cancelTransaction(record, remark),
  })
  if (!isCancelled) return
  cancelled.tell(record)
  attendanceChanged()
}

/** Takes back one of the user's own requests, with a remark. */
export const cancelRequest = async (record: ApprovalRecord) => askForRemark(record, await rulesFor(record))

/** The same over the request's details, after a question. False where the user says no to it. */
export async function askAndCancel(record: ApprovalRecord) {
  const rules = await rulesFor(record)
  const answer = await confirm({
    title: t(textMessages.messageTitle.errorTitle),
    message: t('Are you sure you want to cancel transaction?'),
    btnText: t('Yes'),
    cancelText: t('No'),
  })
  if (answer) await askForRemark(record, rules, showSecondPopup)
  return !!answer
}
