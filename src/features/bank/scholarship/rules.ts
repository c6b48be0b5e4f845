import type { Day } from '#base/days'
import type { RequestRow, ScholarshipApprover } from './requests/requests.server'
import type { CalendarYear, ScholarshipDependant } from './scholarship.server'

const mostChildren = 2

export const hasRequest = ({ transactions }: ScholarshipDependant) => transactions.transactionId > 0

/** Why the user can ask for no further scholarship; empty where they can. */
export function applyingFault(dependants: ScholarshipDependant[]) {
  if (!dependants.length) return 'You have no children on record.'
  const applied = dependants.filter(hasRequest).length
  if (applied >= mostChildren) return 'Scholarships are for two children at most.'
  return applied < dependants.length ? '' : 'There is a request for each of your children.'
}

export const isSpecialChild = ({ customField }: ScholarshipDependant) =>
  customField.some(
    ({ fieldKey, fieldValue }) => fieldKey.toLowerCase() === 'disableddifferentlyabled' && fieldValue === '1',
  )

/** The relation may be all that a request knows of its child, and two children may share it. */
export function childOf(dependants: ScholarshipDependant[], relationshipId: string, transactionId: unknown) {
  const related = dependants.filter(({ familyRelationId }) => familyRelationId === relationshipId)
  return (
    related.find(({ transactions }) => transactions.transactionId === Number(transactionId)) ?? related.at(0)
  )
}

const includes = ({ fromDate, toDate }: CalendarYear, day: Day) =>
  !!fromDate && !!toDate && fromDate <= day && day <= toDate

export const currentYear = (years: CalendarYear[], today: Day) =>
  years.findLast(year => includes(year, today))

/** Those that have begun. */
export const yearsOffered = (years: CalendarYear[], today: Day) =>
  years.filter(year => includes(year, today) || (year.toDate && year.toDate < today))

export const isDraft = ({ approvalStatusId }: Pick<RequestRow, 'approvalStatusId'>) => approvalStatusId === 0

/** What the applicant can do with a request, beside reading it. */
export function scholarshipActions(row: Pick<RequestRow, 'approvalStatusId' | 'approvalStageId'>) {
  if (isDraft(row)) return ['edit', 'delete'] as const
  const isAtFirstStage = row.approvalStatusId === 1 && row.approvalStageId === 1
  return isAtFirstStage ? (['download', 'withdraw'] as const) : (['download'] as const)
}

/** "parallel" where another approver of the same level stands first or has acted; else "current" for the one in turn. */
export function approverMark<One extends Pick<ScholarshipApprover, 'approvalState' | 'isCurrent'>>(
  approver: One,
  ofLevel: One[],
) {
  const hasOtherActed = ofLevel.some(other => other !== approver && other.approvalState > 0)
  if (hasOtherActed || approver !== ofLevel[0]) return 'parallel'
  return approver.isCurrent ? 'current' : undefined
}
