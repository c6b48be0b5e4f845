/*
 * Shows the request for a course and takes the decision of either of its two approvers.
 * `Approver2Show` tells them apart: while it is falsy, an approval must also name the next
 * approver, whom `NextApprover` looks up and has confirmed.
 */
import type { ApprovalChoice } from '#features/approvals/approvals.server'
import { html } from '#frame/view'
import { facts } from '#ui/facts'
import { courseRequestDetails } from '../../allowances/honorarium/courseDetails'
import { courseTypeOf } from '../../allowances/honorarium/courseTypes'
import {
  type CourseRequest,
  getHonorariumClaimRequestDetail,
} from '../../allowances/honorarium/stored.server'
import type { WithHeader } from '../claimPopup'
import { decideAllowance } from '../decisions'
import { CoursePopup } from './coursePopup'
import { NextApprover } from './nextApprover'

const periodLabel = 'Proposed Exam Month/ Membership Renewal Month'

/** The request for a course. Its first approver names the second. */
export default class HonorariumRequestApprovalDetails extends CoursePopup<CourseRequest & WithHeader> {
  protected readonly approverList = 'secondService'

  private next = new NextApprover(this)

  protected read() {
    // The type stands in for a missing course name.
    return this.withHeader(getHonorariumClaimRequestDetail, ({ CourseName, Type }) => CourseName || Type)
  }

  protected override mayApprove() {
    // No fault is known before a lookup has answered, so `decide` has to check again.
    return !this.next.fault
  }

  protected async decide(choice: ApprovalChoice, { Approver2Show }: CourseRequest) {
    // A rejection names nobody, so it works with an empty or faulty PF index.
    const namesNext = choice === '1' && !Approver2Show
    if (namesNext && !(await this.next.check())) return false
    const ApproverPFIndex = namesNext ? this.next.pfIndex : undefined
    // The name is confirmed inside `send`, once the remark has passed. Declining the confirmation
    // yields false, and `decideAllowance` is not called.
    return this.remark.send(
      async Remark =>
        (!namesNext || (await this.next.mayGoOn())) &&
        decideAllowance(this.record, choice, { Remark, ApproverPFIndex }),
    )
  }

  protected course(request: CourseRequest) {
    const type = { ...courseTypeOf(request.Type), periodLabel }
    if (this.readMode) return courseRequestDetails(request, type)
    // The earlier remark is blanked here because the second approver sees it in a row of its own
    // below.
    const details = courseRequestDetails({ ...request, ApproverRemarks: '' }, type)
    if (!request.Approver2Show)
      return html`${details} ${this.next.show()} ${this.remark.showCounted('Approver-1 Remark')}`
    return html`
      ${details}
      <div class="mt-3">${facts({ 'Approver-1 Remark': request.ApproverRemarks }, { missing: '–' })}</div>
      ${this.remark.showCounted('Approver-2 Remark')}`
  }
}
