import { isOwnCode } from '#base/identity'
import type { RequestDetails } from '#features/approvals/details'
import type { ApprovalRecord } from '#features/approvals/record'
import { navigate } from '#frame/pages'
import { showPopup } from '#frame/popups'

/** The dialogs of the attendance requests, by their sub-module. */
const popups = {
  outdoor: 'multiapproval',
  wfh: 'multiapproval',
  regularization: 'editRequest',
  shiftchange: 'approveShiftChangePopup',
  extratime: 'compOffPopupView',
  compoff: 'compOffPopupView',
  wochange: 'editWeeklyoff',
  woffswap: 'editWeeklyoff',
  dutyresumption: 'dutyResumptionApproverPopup',
} as const

const rows: RequestDetails[] = [
  ...Object.entries(popups).map(([subModule, popup]) => ({
    module: 'tna',
    subModule,
    open: (requestModel: ApprovalRecord) => showPopup(popup, { requestModel }),
  })),
  { module: 'tna', open: requestModel => showPopup('attendanceRequest', { requestModel }) },
  {
    module: 'tna',
    subModule: 'dutyresumption',
    // Forms that wait for the employee who returns; those that were sent open for their approvers.
    fits: ({ employeeCode }) => isOwnCode(employeeCode),
    isOwnForm: true,
    open: ({ requestId }) => navigate(`dutyResumption/${requestId}`),
  },
]

export default rows
