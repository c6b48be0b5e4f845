import type { RequestDetails } from '#features/approvals/details'
import { showPopup } from '#frame/popups'

const rows: RequestDetails[] = [
  {
    module: 'compensationandbenefits',
    open: requestModel => showPopup('salaryApproverPopup', { requestModel }),
  },
]

export default rows
