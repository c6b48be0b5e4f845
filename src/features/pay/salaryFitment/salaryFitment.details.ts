/*
 * Makes approvals of the module 'compensationandbenefits' open in the salary fitment popup,
 * passing on both arguments.
 */
import type { RequestDetails } from '#features/approvals/details'
import { showPopup } from '#frame/popups'

const rows: RequestDetails[] = [
  {
    module: 'compensationandbenefits',
    isForBoth: true,
    open: (requestModel, requestFrom) => showPopup('salaryApproverPopup', { requestModel, requestFrom }),
  },
]

export default rows
