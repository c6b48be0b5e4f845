/*
 * Tells the approvals how to open a travel request: in a popup given both arguments.
 */
import type { RequestDetails } from '#features/approvals/details'
import { showPopup } from '#frame/popups'

const rows: RequestDetails[] = [
  {
    module: 'travel',
    isForBoth: true,
    open: (requestModel, requestFrom) => showPopup('travelApproverpopup', { requestModel, requestFrom }),
  },
]

export default rows
