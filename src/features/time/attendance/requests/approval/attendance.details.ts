import { isOwnCode } from '#base/identity'
import type { RequestDetails } from '#features/approvals/details'
import type { ApprovalRecord } from '#features/approvals/record'
import { navigate } from '#frame/pages'
import { showPopup } from '#frame/popups'
import { toldDays, toldHours, toldShift, toldTimes } from './told'

/** The dialogs of the attendance requests, by their sub-module, and what their cards tell. */
const kinds = {
  outdoor: ['multiapproval', toldDays],
  wfh: ['multiapproval', toldDays],
  regularization: ['editRequest', toldTimes],
  shiftchange: ['approveShiftChangePopup', toldShift],
  extratime: ['compOffPopupView', toldHours],
  compoff: ['compOffPopupView', toldHours],
  wochange: ['editWeeklyoff'],
  woffswap: ['editWeeklyoff'],
  dutyresumption: ['dutyResumptionApproverPopup'],
} as const

const rows: RequestDetails[] = [
  ...Object.entries(kinds).map(([subModule, [popup, told]]) => ({
    module: 'tna',
    subModule,
    told,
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
