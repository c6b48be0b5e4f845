/*
 * Describes what the server tells about a position transfer and sends the approval or rejection of
 * it. The two ids taken from the approval record go with both calls, so the details read and the
 * decision sent concern the same request. Whether a transfer still waits is judged from the record
 * and the details together, since either may be the later one.
 */
import { decides } from '#features/approvals/approvals.server'
import type { ApprovalRecord } from '#features/approvals/record'
import { list, map, type Read, record, reply, rowsWith, text, yes } from '#server/read'
import { day } from '#server/readDates'
import { type Asked, microService } from '#server/servers'
import { salaries } from '../salary/salary.server'
import type { TransferFile } from '../transfer/files'

const date = day('YYYY-MM-DD')

const transferRow = record({
  /** "Fitment" brings the salary with it, "Promotion" the attribute changes. */
  transferAction: text,
  positionCode: text,
  toPositionCode: text,
  toPositionDescription: text,
  assignedPositionType: text,
  tempPosCode: text,
  reason: text,
  letterName: text,
  effectiveDate: date,
  endDate: date,
  deputationDesignation: text,
  paidBy: text,
  initiatedBy: text,
})

const notification = record({
  /** Says which popup shows it. */
  kind: text,
  status: text,
  decisionRemark: text,
  transferPosEmpDetails: list(transferRow),
  attributeChanges: rowsWith(
    'attributeTypeDescription',
    record({ attributeTypeDescription: text, oldValue: text, newValue: text }),
  ),
  salary: salaries,
  attachments: list(record({ fileName: text, blobPath: text })),
  /** `attributes` names what an item stands for, with commas. */
  checklist: rowsWith('checklistName', record({ checklistName: text, attributes: text, isChecked: yes })),
})
export type TransferNotification = Read<typeof notification>

/** The card says so, unless the details know of a later decision. */
export const isTransferWaiting = (
  { approvalStatusString }: ApprovalRecord,
  { status }: TransferNotification,
) => approvalStatusString === 'Pending' && ['', 'Pending'].includes(status)

/**
 * Both calls name the request in this way; the decision's own fields are spread after these and
 * share no name with them.
 */
const idsOf = ({ requestId, id }: ApprovalRecord) => ({ RequestID: requestId, RecordID: id })

export const getTransferNotificationDetails = (request: ApprovalRecord, asked?: Asked) =>
  microService.get('getTransferNotificationDetails', idsOf(request), notification, asked)

export interface TransferDecision {
  type: 'approve' | 'reject'
  remark: string
  selectedEffDate: string
  fileArr: TransferFile[]
  selectedAttributes: string
  LeaveRelocation: boolean
  ClaimRelocation: boolean
}

/**
 * Only the first row's text counts. An empty list gives undefined, which lets the outcome fall
 * back on the reply's message.
 */
const errors = map(list(record({ errorMessage: text })), rows => rows[0]?.errorMessage)

/**
 * Code 1 alone means saved. With any other code the error text goes before the message: code 0
 * with the error "Too late" and the message "Failed" tells "Too late", and without an error
 * "Failed".
 */
const outcome = map(reply(errors), ({ code, data, message }) => ({
  isSaved: code === 1,
  message: (code !== 1 && data) || message,
}))

/**
 * The '1' and '2' stand for approve and reject, and must agree with the codes the popup passes on
 * once the decision is saved.
 */
export const approveRejectTransfer = (request: ApprovalRecord, decision: TransferDecision) =>
  microService.post('approveRejectTransfer', { ...idsOf(request), ...decision }, outcome, {
    anyCode: true,
    ...decides(request, decision.type === 'approve' ? '1' : '2'),
  })
