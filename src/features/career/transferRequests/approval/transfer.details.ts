import type { RequestDetails } from '#features/approvals/details'
import { isOneOf } from '#features/approvals/record'
import { showPopup } from '#frame/popups'

const rows: RequestDetails[] = [
  {
    module: 'transfer',
    // These are worked on in the transfer's own pages.
    fits: ({ subModuleCode }) => !isOneOf(subModuleCode, 'transferpositioncode'),
    open: requestModel => showPopup('transferApproverPopup', { requestModel }),
  },
]

export default rows
