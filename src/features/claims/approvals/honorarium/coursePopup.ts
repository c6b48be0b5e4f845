import { showSecondPopup } from '#frame/popups'
import { html, nothing, type TemplateResult, t } from '#frame/view'
import { section } from '#ui/section'
import { Fetched } from '#ui/states'
import { viewReimbursement } from '../../allowances/formParts'
import { honorariumHistory } from '../../allowances/honorarium/courseDetails'
import { getHonorariumHistory } from '../../allowances/honorarium/courses.server'
import { claimantDetails } from '../../allowances/personalDetails'
import { getEmployeeAttributeAndSubAttribute } from '../../allowances/personalDetails.server'
import { approvalHierarchy } from '../../bank/approvalHierarchy'
import type { ApproverList } from '../../bank/approvers.server'
import { claimHeading } from '../../bank/read/claimParts'
import { ClaimPopup, type WithHeader } from '../claimPopup'
import { Remark } from '../remark'

/** What stands around the request for a course, and around its claim. */
export abstract class CoursePopup<Course extends WithHeader> extends ClaimPopup<Course> {
  protected readonly layout = {
    title: 'Claim Details',
    readTitle: 'View Expense',
    rejectLabel: 'Reject Claim',
  }
  protected abstract readonly approverList: ApproverList

  protected abstract course(course: Course): TemplateResult

  protected remark = new Remark(this)
  private employee = new Fetched(this, () => getEmployeeAttributeAndSubAttribute(this.record.employeeCode))
  private history = new Fetched(this, () => getHonorariumHistory(this.record.employeeCode))
  protected override readonly grounds = [this.history]
  protected override readonly setUp = this.followType(this.claimSubMaster)
  private approvers = this.followType(id => this.getClaimsApproverList(id, this.approverList))

  /** Its type adds only notes. */
  protected override mayApprove(_course: Course) {
    return true
  }

  private openReimbursements = () => {
    const { ClaimTypeID: claimTypeID } = this.claim.value!
    showSecondPopup('reimbursementViewPopup', { claimTypeID, claimant: this.claimant }, this.signal)
  }

  protected body(course: Course) {
    const notes = this.setUp.value?.subModuleData.notes
    return html`
      ${claimHeading(course.header, 'PF Index No')} ${claimantDetails(this.employee)}
      ${honorariumHistory(this.history)} ${this.course(course)}
      <div class="stack mt-3">${viewReimbursement(this.openReimbursements)}</div>
      ${notes ? section({ title: t('Notes:-') }, html`<p class="small mb-0">${t(notes)}</p>`) : nothing}
      ${approvalHierarchy(this.approvers.value)}`
  }
}
