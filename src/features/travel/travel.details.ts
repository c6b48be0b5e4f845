import type { RequestDetails } from '#features/approvals/details'
import { showPopup } from '#frame/popups'

const rows: RequestDetails[] = [
  { module: 'travel', open: requestModel => showPopup('travelApproverpopup', { requestModel }) },
]

export default rows
