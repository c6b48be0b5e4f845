/*
 * Ties requests of the geoconfig module to the popup that shows them, as a default-exported table.
 */
import type { RequestDetails } from '#features/approvals/details'
import { showPopup } from '#frame/popups'

const rows: RequestDetails[] = [
  {
    module: 'geoconfig',
    isForBoth: true,
    open: (requestModel, requestFrom) => showPopup('geoLocationRequestView', { requestModel, requestFrom }),
  },
]

export default rows
