/*
 * Opens the photo's approval popup for requests of the module 'pensionerprofile', handing over the
 * chosen record.
 */
import type { RequestDetails } from '#features/approvals/details'
import { showPopup } from '#frame/popups'

const rows: RequestDetails[] = [
  {
    module: 'pensionerprofile',
    open: selectedModel => showPopup('pensionerProfileApprovalPopup', { selectedModel }),
  },
]

export default rows
