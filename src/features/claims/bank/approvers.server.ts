import { getEmployeeCode } from '#base/identity'
import { type Id, named, number, optional, record, text } from '#server/read'
import { microService, orNone } from '#server/servers'
import { approversInTurn, type ClaimApprover } from '../core/approvers.server'

/** The services that know a claim's approvers. */
export type ApproverList = 'claimType' | 'position' | 'secondService' | 'relationship'

interface Question {
  list: ApproverList
  claimTypeId: string
  /** Missing for a claim that is being filled in. */
  claimId?: Id
  /** The claimant, where that isn't the user. */
  employeeCode?: string
}

const requests: Record<ApproverList, (question: Question) => [key: string, query: object]> = {
  claimType: ({ claimTypeId, claimId }) => [
    'ambraClaimApproverList',
    { claimTypeID: claimTypeId, claimID: Number(claimId) || 0 },
  ],
  position: ({ claimTypeId, employeeCode = getEmployeeCode() }) => [
    'ambraClaimApproverList_Api2',
    { employeeCode, moduleCode: 'claim', subModuleCode: claimTypeId },
  ],
  secondService: ({ claimTypeId, claimId }) => [
    'getA012andA002ApproverList',
    { ClaimTypeId: claimTypeId, ...(claimId && { claimID: Number(claimId) }) },
  ],
  relationship: ({ claimTypeId }) => [
    'getApproverListrelationShipWise',
    { claimTypeID: claimTypeId, claimID: 0 },
  ],
}

const approvers = approversInTurn(
  record({
    name: named('approverName', text),
    code: named('approverCode', text),
    photo: named('approverPhoto', text),
    level: named('approverLevel', number),
    status: text,
  }),
)

/** Who decides on a claim, in turn: nobody where it is approved by itself, and nothing where the server doesn't know. */
export function getClaimsApproverList(question: Question): Promise<ClaimApprover[] | undefined> {
  const [key, query] = requests[question.list](question)
  return microService.get(key, query, optional(approvers), orNone)
}
