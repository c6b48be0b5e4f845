/*
 * Tells which popup opens a recruitment request: the planned position for the submodule
 * planningandbudgeting, the salary fitment in the row that names no submodule.
 */
import type { RequestDetails } from '#features/approvals/details'
import { showPopup } from '#frame/popups'

const rows: RequestDetails[] = [
  {
    module: 'recruitment',
    isForBoth: true,
    open: (requestModel, requestFrom) => showPopup('salaryFitmentPopup', { requestModel, requestFrom }),
  },
  {
    module: 'recruitment',
    subModule: 'planningandbudgeting',
    isForBoth: true,
    open: (requestModel, requestFrom) => showPopup('requisitionApproverPopup', { requestModel, requestFrom }),
  },
]

export default rows
