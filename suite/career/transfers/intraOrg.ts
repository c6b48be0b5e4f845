/*
 * Finds the intra-org transfers among a company's requests and decides who may read one. They are
 * ordinary requests, told apart by the kind stored in their transfer, so their progress is read
 * from the request's approvers, approvals and status.
 */
import { intraOrgKind, isPositionTransfer, transferIn } from '#suite/career/positions/waiting'
import type { Company, Person } from '#suite/company'
import { type Request, requestsOf, waitsFor } from '#suite/requests'
import { refuse } from '#suite/suite'
import type { Terms } from './orders'

/** The newest first. */
export const intraOrgTransfersOf = (company: Company) =>
  requestsOf(company)
    .filter(request => isPositionTransfer(request) && transferIn(request).kind === intraOrgKind)
    .reverse()

export const isStartedBy = (request: Request, { code }: Person) => transferIn(request).initiatedBy === code

/** Where it stands for an approver; nothing before their turn. */
export function statusForApprover(request: Request, { code }: Person) {
  if (waitsFor(request) === code) return 'Pending'
  // With three approvers and one approval, the first has approved, the second is asked now and the
  // third gets no status yet.
  const hasApproved = request.approvers.slice(0, request.approvals).includes(code)
  // decidedBy covers whoever rejected, as they may not be among the approvals.
  if (hasApproved || request.decidedBy === code)
    return request.status === 'Pending' ? 'Approved' : request.status
}

export const termsIn = ({ details }: Request) => (details.terms ?? {}) as Terms

/** For whoever started it or decides on it. */
export function intraOrgTransferOf(company: Company, person: Person, id: unknown) {
  const request = intraOrgTransfersOf(company).find(one => one.id === String(id))
  // An approver may open it even before their turn.
  const mayRead = request && (isStartedBy(request, person) || request.approvers.includes(person.code))
  return mayRead ? request : refuse('This transaction does not exist any more.')
}
