import type { RequestDetails } from '#features/approvals/details'
import { showPopup } from '#frame/popups'

const rows: RequestDetails[] = [
  { module: 'geoconfig', open: requestModel => showPopup('geoLocationRequestView', { requestModel }) },
]

export default rows
