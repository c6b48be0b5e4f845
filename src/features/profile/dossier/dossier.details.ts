/*
 * Sends three kinds of approval request to one popup: module ed, with no sub-module named, and two
 * sub-modules of ec.
 */
import type { RequestDetails } from '#features/approvals/details'
import { showPopup } from '#frame/popups'

const change: Pick<RequestDetails, 'isForBoth' | 'open'> = {
  isForBoth: true,
  open: (requestModel, requestFrom) => showPopup('employeeDossierPopup', { requestModel, requestFrom }),
}

const rows: RequestDetails[] = [
  { module: 'ed', ...change },
  { module: 'ec', subModule: 'passportcertificatedetails', ...change },
  { module: 'ec', subModule: 'nominationdetails', ...change },
]

export default rows
