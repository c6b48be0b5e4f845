import type { RequestDetails } from '#features/approvals/details'
import type { ApprovalRecord } from '#features/approvals/record'
import { showPopup } from '#frame/popups'

const open = (requestModel: ApprovalRecord) => showPopup('employeeDossierPopup', { requestModel })

const rows: RequestDetails[] = [
  { module: 'ed', open },
  { module: 'ec', subModule: 'passportcertificatedetails', open },
  { module: 'ec', subModule: 'nominationdetails', open },
]

export default rows
