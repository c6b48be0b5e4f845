import type { RequestDetails } from '#features/approvals/details'
import { navigate } from '#frame/pages'
import { showPopup } from '#frame/popups'

const rows: RequestDetails[] = [
  { module: 'lms', open: requestModel => showPopup('leaveApproval', { requestModel }) },
  {
    module: 'lms',
    subModule: 'leaveencashment',
    open: requestModel => showPopup('attendanceRequest', { requestModel }),
  },
  {
    module: 'lms',
    subModule: 'leaveencashment',
    // What is decided has left the page on which one decides.
    fits: ({ approvalStatusString }) => approvalStatusString === 'Pending',
    open: () => navigate('leaveEncashment/decide'),
  },
]

export default rows
