import { view } from '#frame/slot'
import { html, View } from '#frame/view'

/** The scholarship requests that come to an approver. */
export default class ScholarshipApprovals extends View {
  override render() {
    return html`<main class="app-main">${view('scholarshipListLayout', { isFromApproveReject: true })}</main>`
  }
}
