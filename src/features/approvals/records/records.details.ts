/*
 * Turns a table of codes and dialog names into rows that each open a popup with the request as its
 * requestModel. The transfer has a row written out, because it also carries a condition.
 */
import { showPopup } from '#frame/popups'
import type { RequestDetails } from '../details'
import { type ApprovalRecord, isOneOf } from '../record'

/** The dialogs by the request's module, and its sub-module where that matters. */
const popups = {
  badge: 'badgeNotification',
  ed: 'employeeDossierPopup',
  'ec passportcertificatedetails': 'employeeDossierPopup',
  'ec nominationdetails': 'employeeDossierPopup',
  compensationandbenefits: 'salaryApproverPopup',
  recruitment: 'salaryFitmentPopup',
  'recruitment planningandbudgeting': 'requisitionApproverPopup',
  travel: 'travelApproverpopup',
} as const

const rows: RequestDetails[] = [
  ...Object.entries(popups).map(([codes, popup]) => {
    // 'ec nominationdetails' gives the module 'ec' and the sub-module 'nominationdetails'; 'badge'
    // has no space, so its sub-module stays undefined.
    const [module, subModule] = codes.split(' ')
    return {
      module: module!,
      subModule,
      open: (requestModel: ApprovalRecord) => showPopup(popup, { requestModel }),
    }
  }),
  {
    module: 'transfer',
    // These are worked on in the transfer's own pages.
    fits: ({ subModuleCode }) => !isOneOf(subModuleCode, 'transferpositioncode'),
    open: requestModel => showPopup('transferApproverPopup', { requestModel }),
  },
]

export default rows
