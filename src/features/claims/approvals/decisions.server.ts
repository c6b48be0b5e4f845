import { type ApprovalChoice, decides } from '#features/approvals/approvals.server'
import type { ApprovalRecord } from '#features/approvals/record'
import { first, map, optional, record, reply, text } from '#server/read'
import { microService } from '#server/servers'

const outcome = map(
  reply(optional(record({ table1: first(record({ Message: text })) }))),
  ({ code, data, message }) =>
    code === 1 && data
      ? { isSaved: true, message: data.table1?.Message ?? '' }
      : { isSaved: false, message: data?.table1?.Message || message },
)

/** The services of the claims that the inbox's own request doesn't decide. */
export type DecisionKey = 'ClaimApproval_V2' | 'medicalApproval'

export const callApproveApi = (
  key: DecisionKey,
  card: ApprovalRecord,
  choice: ApprovalChoice,
  decision: object,
) =>
  microService.post(
    key,
    { ClaimID: card.requestId, ID: card.id, ApprovalStatus: choice, ...decision },
    outcome,
    { anyCode: true, ...decides(card, choice) },
  )

/** What `ClaimApproval_V2` is told. */
export interface AllowanceDecision {
  Remark: string
  /** The stored name of the approver's own file. */
  FilePath?: string
  /** Who decides next on a request for a course. */
  ApproverPFIndex?: string
  /** The others settle a month's allowances. */
  IsHigherScale?: boolean
  Rows?: { ClaimSubTypeID: string; ActionAmount: string }[]
  TotalAmountPayable?: string
  RtId?: unknown[]
}
