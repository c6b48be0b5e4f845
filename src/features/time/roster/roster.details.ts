import type { RequestDetails } from '#features/approvals/details'
import { showPopup } from '#frame/popups'

const rows: RequestDetails[] = [
  { module: 'shift roster', open: requestModel => showPopup('shiftRoster', { requestModel }) },
]

export default rows
