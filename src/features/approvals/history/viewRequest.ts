import { ownOpenerOf } from '#features/approvals/details'
import { type ApprovalRecord, isOneOf, otherConcerned } from '#features/approvals/record'
import { openSeparation, ownFlow } from '#features/career/separation/flow'
import { navigate } from '#frame/pages'
import { showPopup } from '#frame/popups'

const records = ['PassportCertificateDetails', 'NominationDetails']

/** New employees have no details here, unless the request is about an employee's records. */
export const canView = ({ moduleCode, subModuleCode }: ApprovalRecord) =>
  moduleCode !== 'EC' || records.includes(subModuleCode)

/** Shows one of the user's own requests, each kind in its place. */
export function viewRequest(record: ApprovalRecord) {
  const { moduleCode, subModuleCode } = record
  if (isOneOf(moduleCode, 'esep', 'er')) {
    const flow = otherConcerned(record) ? ({ kind: 'initiate', id: record.employeeCode } as const) : ownFlow
    return openSeparation(flow, 'eResignDashboard')
  }
  if (isOneOf(subModuleCode, 'dutyresumption')) return navigate(`dutyResumption/${record.requestId}`)
  if (isOneOf(moduleCode, 'claim')) return navigate(`claims/${encodeURIComponent(record.requestId)}`)
  const requestFrom = 'transactionHistory'
  const open = ownOpenerOf(record)
  return open
    ? open(record, requestFrom)
    : showPopup('viewTransaction', { requestModel: record, requestFrom })
}
