/*
 * Shows the staged photo of one approval record and sends the manager's decision on it. The
 * record's requestId fetches the picture, and canDecide turns true once that picture has a value.
 * Approving and rejecting share one method, which passes the form's comment through decideBy to
 * the server call. The comment field appears while the record's status is 'Pending'.
 */
import { approvalSheet } from '#features/approvals/approvalSheet'
import { decideBy, underWay } from '#features/approvals/decide'
import type { ApprovalRecord } from '#features/approvals/record'
import { html, nothing, t, View } from '#frame/view'
import { field } from '#ui/field'
import { Form } from '#ui/form'
import { Fetched } from '#ui/states'
import { largePicture } from '../fileField'
import { approvePensionerProfilePic, getStagedPhoto } from './photo.server'

/** A pensioner's new photo, for the branch manager to decide on. Its request's id is the photo's staging id. */
export default class ProfilePictureApproval extends View<{ selectedModel: ApprovalRecord }> {
  private photo = new Fetched(this, () => getStagedPhoto(this.options.selectedModel.requestId))
  /**
   * Read by the form's check, so that an empty comment is an error for a rejection but not for an
   * approval.
   */
  private isRejecting = false
  private form = new Form(this, { comment: '' }, ({ comment }) => ({
    comment: this.isRejecting && !comment && 'Comment are mandatory when you are rejecting',
  }))

  constructor() {
    super()
    underWay.watch(this)
  }

  private async approveRejectProfilePic(isApproved: boolean) {
    const record = this.options.selectedModel
    // Has to be set before the form is sent, because the check of the comment depends on which
    // button was pressed last.
    this.isRejecting = !isApproved
    await this.form.send(({ comment }) => {
      const send = () => approvePensionerProfilePic(record, isApproved, comment)
      return decideBy(send, record, isApproved ? '1' : '2')
    })
    return true
  }

  override render() {
    const record = this.options.selectedModel
    const comment = field({ label: t('Comment'), type: 'textarea', ...this.form.bind('comment') })
    return approvalSheet(this, {
      title: t('Profile picture'),
      record,
      canDecide: !!this.photo.value,
      approve: () => this.approveRejectProfilePic(true),
      reject: () => this.approveRejectProfilePic(false),
      body: this.photo.show(
        address => html`<div class="form">
          ${largePicture(address, t('New picture'))} ${record.approvalStatusString === 'Pending' ? comment : nothing}
        </div>`,
      ),
    })
  }
}
