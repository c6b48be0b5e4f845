import { showPopup } from '../../../frame/popups'
import type { RequestDetails } from '../details'

const rows: RequestDetails[] = [
  { module: 'tna', subModule: 'outdoor', open: requestModel => showPopup('multiapproval', { requestModel }) },
  { module: 'tna', subModule: 'wfh', open: requestModel => showPopup('multiapproval', { requestModel }) },
  {
    module: 'tna',
    subModule: 'regularization',
    open: requestModel => showPopup('editRequest', { requestModel }),
  },
]

export default rows
