/*
 * Lets requests of the shift roster module open in their own popup.
 */
import type { RequestDetails } from '#features/approvals/details'
import { showPopup } from '#frame/popups'

const rows: RequestDetails[] = [
  {
    module: 'shift roster',
    isForBoth: true,
    open: (requestModel, requestFrom) => showPopup('shiftRoster', { requestModel, requestFrom }),
  },
]

export default rows
