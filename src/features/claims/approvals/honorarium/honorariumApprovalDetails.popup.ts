/*
 * Shows the claim for a course's fees and honorarium and sends the approver's decision on it. The
 * claim is read together with its header, its disclaimers hold the approval back until they are
 * ticked, and the remark is sent with the approver's file. In read mode the same details appear
 * without fields.
 */
import { getCompanyCode } from '#base/identity'
import type { ApprovalChoice } from '#features/approvals/approvals.server'
import { html, t } from '#frame/view'
import { ajaxErrorCall, isAborted } from '#server/errors'
import { readCompanyConfiguration } from '#session/company'
import { courseClaimDetails } from '../../allowances/honorarium/courseDetails'
import { courseTypeOf } from '../../allowances/honorarium/courseTypes'
import { type CourseClaim, getHonorariumClaimDetail } from '../../allowances/honorarium/stored.server'
import { allAccepted, Disclaimers } from '../../bank/disclaimers'
import { approverFile } from '../approverFile'
import type { WithHeader } from '../claimPopup'
import { decideAllowance } from '../decisions'
import { CoursePopup } from './coursePopup'

/**
 * Blank notes are dropped, since they would become checkboxes without text. Before the claim is
 * read the list is empty.
 */
const notesOf = (claim?: CourseClaim) => claim?.disclaimerNotes.filter(note => note.trim()) ?? []

/** The honorarium and the fees of a course. The approver ticks each of its disclaimers. */
export default class HonorariumApprovalDetails extends CoursePopup<CourseClaim & WithHeader> {
  protected readonly approverList = 'claimType'

  private file = approverFile(this)
  private disclaimers = new Disclaimers(this, () => notesOf(this.claim.value))

  override init() {
    // Nothing waits for this call. A failure is reported unless the call was aborted or the popup
    // has gone meanwhile.
    readCompanyConfiguration(getCompanyCode()).catch(error => {
      if (!isAborted(error) && !this.signal.aborted) ajaxErrorCall(error)
    })
  }

  protected read() {
    // Both the course name and the total must be there for the claim to count as read.
    return this.withHeader(getHonorariumClaimDetail, claim => claim.CourseName && claim.Total)
  }

  protected override mayApprove() {
    return this.disclaimers.isAccepted
  }

  protected override reminder() {
    return this.disclaimers.reminder(t('Tick every disclaimer to approve.'))
  }

  protected async decide(choice: ApprovalChoice) {
    // Undefined when the approver attached nothing; the file is optional.
    const FilePath = this.file.data[0]
    return this.remark.send(Remark => decideAllowance(this.record, choice, { Remark, FilePath }))
  }

  protected course(claim: CourseClaim) {
    const type = courseTypeOf(claim.Type)
    // The approver's own date label wins where the course type has one.
    const details = courseClaimDetails(claim, {
      ...type,
      dateLabel: type.approverDateLabel ?? type.dateLabel,
    })
    if (this.readMode) return html`${details} ${allAccepted(notesOf(claim))}`
    return html`
      ${details} ${this.remark.showCounted('Approver Remark')}
      <div class="mt-3">${this.file.show()}</div>
      ${this.disclaimers.show({ isApproval: true })}`
  }
}
