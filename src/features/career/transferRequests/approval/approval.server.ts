/*
 * Reads a transfer request and fetches addresses for its files. The request comes first: a
 * letter's `LetterPath` or an attachment's `StoredName` from it is what the second call takes as
 * `FileName`.
 */
import { loginFields } from '#base/identity'
import { microDetails } from '#features/approvals/approvals.server'
import { type ApprovalRecord, requestDay } from '#features/approvals/record'
import { first, list, messageOf, type Read, record, text } from '#server/read'
import { type Asked, coreService } from '#server/servers'

/**
 * The keys are also the names looked up in the reply, so renaming one, or evening out the mixed
 * capitals, would lose its value.
 */
const transfer = record({
  action: text,
  initiator: text,
  effectiveDate: requestDay,
  reason: text,
  decisionRemark: text,
  attachments: list(record({ FileName: text, StoredName: text })),
  applicableLetterId: text,
  attributes: list(
    record({
      EmployeeName: text,
      InitiatedBy: text,
      Attribute: text,
      CurrentAttribute: text,
      RecommendedAttribute: text,
    }),
  ),
  letters: list(record({ LetterId: text, LetterName: text, LetterPath: text })),
  history: list(record({ EmployeeName: text, CreatedDate: text, InitiatedBy: text, Remark: text })),
})
export type RequestedTransfer = Read<typeof transfer>

/**
 * The popup passes the result through `required` before using it.
 */
export const getTransferRequest = microDetails('getTransferRequest', first(transfer))

/** The address at which a transfer's letter can be read for a while. */
export const getTransferSasUrl = ({ id, requestId }: ApprovalRecord, FileName: string, asked?: Asked) =>
  coreService.post(
    'getTransferSasUrl',
    { FileName, Recordid: id, ReqId: requestId, ...loginFields() },
    messageOf,
    asked,
  )
