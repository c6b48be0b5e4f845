import type { ApprovalChoice } from '#features/approvals/approvals.server'
import { decide, waitsFor } from '#suite/requests'
import { type Asking, refuse } from '#suite/suite'
import { type Amount, amount, type Money, money } from '#ui/money'
import { type Claim, type Line, requestOfClaim, titleOf } from '../store'
import { instalmentsOf } from './houseLoan'

const statuses = { 1: 'Approved', 2: 'Rejected', '-1': 'Returned' } as const

export const statusWanted = ({ body }: Asking) =>
  statuses[body.ApprovalStatus as ApprovalChoice] ?? refuse('This is no decision.')

/** The request of a claim that waits for the person, who has named its card. */
export function requestInTurn({ company, person }: Asking, claim: Claim, cardId: unknown) {
  const request = requestOfClaim(company, claim)
  if (request?.id !== String(cardId)) return refuse('This card belongs to another claim.')
  return waitsFor(request) === person.code ? request : refuse('This claim does not wait for you.')
}

/** An approved amount as it is kept. */
export function withinCeiling(approved: Amount, ceiling: Money) {
  const given = amount(approved)
  if (!given?.gte(0)) return refuse('An approved amount could not be read.')
  return given.gt(ceiling)
    ? refuse(`No more than ${money(ceiling)} can be approved for a line.`)
    : given.toFixed(2)
}

/** What was sent for each of a claim's lines, in their order. */
export function rowsOfLines<Row>(
  claim: Claim,
  rows: Row[],
  isFor: (row: Row, line: Line, index: number) => boolean,
) {
  const found = claim.vouchers.flatMap((line, index) =>
    rows.filter(row => isFor(row, line, index)).slice(0, 1),
  )
  const isWhole = found.length === rows.length && rows.length === claim.vouchers.length
  return isWhole ? found : refuse('These are not the lines of this claim.')
}

interface Outcome {
  remark?: string
  /** What the approver made of each line. Of a claim that isn't approved only the remarks are kept. */
  lines?: Line[]
  /** Kept with an approval. */
  details?: Claim['details']
}

/** How a loan is paid back, and why a line was lowered. */
function termsOf({ vouchers }: Claim) {
  const remarks = vouchers.map(({ ActionRemarks = '' }) => ActionRemarks.replace(/\.$/, ''))
  return [...new Set([...vouchers.map(instalmentsOf), ...remarks])].filter(Boolean).join('. ')
}

/** Where every decision on a claim ends. */
export function decideClaim(asking: Asking, claim: Claim, { remark, lines = [], details }: Outcome) {
  const { company, person, body } = asking
  const status = statusWanted(asking)
  const request = requestInTurn(asking, claim, body.ID)
  const isApproval = status === 'Approved'
  claim.vouchers = claim.vouchers.map((line, index) => {
    const { ApprovedAmount: _, ActionBillAmount: __, ...claimed } = line
    const ActionRemarks = lines[index]?.ActionRemarks?.trim() || line.ActionRemarks
    return { ...(isApproval ? { ...line, ...lines[index] } : claimed), ActionRemarks }
  })
  if (isApproval) Object.assign(claim.details, details)
  if (body.FilePath) claim.details.approverFile = body.FilePath
  const edits = { ...titleOf(company, claim), terms: isApproval && termsOf(claim) }
  decide(company, request.id, { status, by: person.code, remark, edits })
  return `The claim has been ${status.toLowerCase()}.`
}
