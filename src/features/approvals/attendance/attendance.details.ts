/*
 * Maps kinds of attendance, leave, roster and location requests to the action that opens them, as
 * rows of a module, an optional sub-module and an `open` function. The rows built from `popups`
 * and most of those written out show a dialog that is handed the request as `requestModel`; one
 * goes to a page instead.
 */
import { navigate } from '#frame/pages'
import { showPopup } from '#frame/popups'
import type { RequestDetails } from '../details'
import type { ApprovalRecord } from '../record'

/** The dialogs of the attendance requests, by their sub-module. */
const popups = {
  outdoor: 'multiapproval',
  wfh: 'multiapproval',
  regularization: 'editRequest',
  shiftchange: 'approveShiftChangePopup',
  extratime: 'compOffPopupView',
  compoff: 'compOffPopupView',
  wochange: 'editWeeklyoff',
  woffswap: 'editWeeklyoff',
  dutyresumption: 'dutyResumptionApproverPopup',
} as const

/**
 * Each pair in `popups` becomes one row: `wfh: 'multiapproval'` gives sub-module `wfh` of `tna`,
 * whose `open` shows `multiapproval`.
 */
const rows: RequestDetails[] = [
  ...Object.entries(popups).map(([subModule, popup]) => ({
    module: 'tna',
    subModule,
    open: (requestModel: ApprovalRecord) => showPopup(popup, { requestModel }),
  })),
  { module: 'tna', open: requestModel => showPopup('attendanceRequest', { requestModel }) },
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
    // The page is handed no request, unlike the dialogs.
    open: () => navigate('leaveEncashment/decide'),
  },
  { module: 'shift roster', open: requestModel => showPopup('shiftRoster', { requestModel }) },
  { module: 'geoconfig', open: requestModel => showPopup('geoLocationRequestView', { requestModel }) },
]

export default rows
