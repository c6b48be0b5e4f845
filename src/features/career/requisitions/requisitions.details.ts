import type { RequestDetails } from '#features/approvals/details'
import { showPopup } from '#frame/popups'

const rows: RequestDetails[] = [
  { module: 'recruitment', open: requestModel => showPopup('salaryFitmentPopup', { requestModel }) },
  {
    module: 'recruitment',
    subModule: 'planningandbudgeting',
    open: requestModel => showPopup('requisitionApproverPopup', { requestModel }),
  },
]

export default rows
