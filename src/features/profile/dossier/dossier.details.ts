import type { RequestDetails } from '#features/approvals/details'
import { showPopup } from '#frame/popups'

const rows: RequestDetails[] = [
  { module: 'ed', open: requestModel => showPopup('employeeDossierPopup', { requestModel }) },
  {
    module: 'ec',
    subModule: 'passportcertificatedetails',
    open: requestModel => showPopup('employeeDossierPopup', { requestModel }),
  },
  {
    module: 'ec',
    subModule: 'nominationdetails',
    open: requestModel => showPopup('employeeDossierPopup', { requestModel }),
  },
]

export default rows
