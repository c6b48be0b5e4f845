/*
 * Lets the user send a new photo to a branch manager for approval. It first loads the picture sent
 * before: one that is still pending is shown alone, and otherwise the form appears. The approver
 * is the manager of the paying branch, handed in by the opener, or of another branch, looked up in
 * two steps: the branches, then the manager of the chosen one. Both the box on the screen and the
 * sending take the approver from the same getter.
 */
import { html, nothing, t, View } from '#frame/view'
import { isRefusal } from '#server/errors'
import { failureText } from '#server/servers'
import { badge } from '#ui/badge'
import { radios } from '#ui/choices'
import { Following } from '#ui/following'
import { Form } from '#ui/form'
import { masterField } from '#ui/masterList'
import { avatar } from '#ui/person'
import { Fetched, failedLine, loadingRows } from '#ui/states'
import { editSheet } from '../editSheet'
import { fileField, largePicture } from '../fileField'
import type { BranchManager, PayingBranch } from '../payingBranch.server'
import { closeAndTell } from '../saving'
import {
  getBranches,
  getBranchManager,
  getStagingProfilePhoto,
  type PensionerUnit,
  uploadProfilePic,
} from './photo.server'

/** Keeps the approver's place while the manager of a branch is looked up. */
const awaited = () => ({ employeeCode: '\u00a0', salutation: t('Loading'), name: '', employeePhoto: '' })

const approverBox = ({ employeeCode, salutation, name, employeePhoto }: BranchManager) => html`
  <div class="box py-2">
    ${avatar(name, employeePhoto)}
    <span><small>${t('Approver')}</small><b>${salutation} ${name}</b><small>${employeeCode}</small></span>
  </div>`

/** Sends a new photo to the manager of a branch, and shows it while it waits there. */
export default class ProfilePictureEdit extends View<{ paying?: PayingBranch }, boolean> {
  private staged = new Fetched(this, getStagingProfilePhoto)

  /**
   * Each check gives false for a good field and a message for a bad one. The one for `branch`
   * looks at the approver's code and not at the chosen branch, so a branch without a known manager
   * is turned down just like no branch.
   */
  private form = new Form(
    this,
    {
      picture: undefined as File | undefined,
      isOwnBranch: true,
      branch: undefined as PensionerUnit | undefined,
    },
    ({ picture }): Record<string, string | false> => ({
      picture: !picture && 'Please choose a picture.',
      branch: !this.approver?.employeeCode && 'Please choose a branch whose manager can approve the picture.',
    }),
  )

  private branches = new Following(this, () => !this.form.values.isOwnBranch, getBranches)
  /**
   * Gives false for the own branch, whose manager is already known, and otherwise the chosen
   * branch, whose manager is then looked up.
   */
  private manager = new Following(
    this,
    () => !this.form.values.isOwnBranch && this.form.values.branch,
    getBranchManager,
  )

  /**
   * The own branch needs no request, as its manager came with `paying`. It is undefined if the
   * opener had nothing loaded.
   */
  private get approver(): BranchManager | undefined {
    return this.form.values.isOwnBranch ? this.options.paying?.branchManager : this.manager.value
  }

  private send = async () => {
    // The form's check reads `approver`, so a lookup that is still running has to end first.
    // Otherwise a branch chosen a moment ago would count as one without a manager.
    await this.manager.answer()
    // The `!` on the picture and the approver rest on the form's checks, which report a fault when
    // either is missing.
    const reply = await this.form.send(({ picture }) =>
      uploadProfilePic(picture!, this.approver!.employeeCode),
    )
    await closeAndTell(this, reply, 'Your picture has been sent for approval.')
  }

  private branchSearch() {
    // The label takes its word from the first branch loaded, then from the paying branch, and at
    // last falls back to "Branch".
    const kind =
      this.branches.value?.[0]?.kind || this.options.paying?.pensionPayingBranch.attributeDescription
    // A refused lookup of the manager is shown as the fault of the branch field, ahead of the
    // field's own error. Other failures get a line of their own below it.
    const { error } = this.manager
    const field = this.form.bind('branch')
    // Another branch helps, and no other try.
    const refusal = isRefusal(error) ? failureText(error) : undefined
    return html`
      ${masterField(this.branches, {
        label: t(`Search ${kind || 'Branch'}`),
        limit: 50,
        ...field,
        error: refusal ?? field.error,
      })}
      ${refusal ? nothing : failedLine(this.manager, failureText(error))}`
  }

  private fields() {
    const { form, staged, approver } = this
    const { status, comment } = staged.value ?? {}
    // The manager's loading counts only while another branch is selected and chosen. Otherwise the
    // placeholder could cover the known manager of the own branch.
    const isLookedUp = this.manager.isLoading && !!form.values.branch && !form.values.isOwnBranch
    const shown = isLookedUp ? awaited() : approver
    return html`
      ${failedLine(staged, failureText(staged.error))}
      ${
        status === 'rejected'
          ? html`<p class="box py-2 bg-danger-subtle text-danger-emphasis">
              <span><b>${t('Your last picture was rejected.')}</b> ${comment}</span>
            </p>`
          : nothing
      }
      ${radios({
        label: t('Who approves it?'),
        choices: [
          { value: true, label: t('My pension paying branch') },
          { value: false, label: t('Another branch') },
        ],
        ...form.bind('isOwnBranch'),
      })}
      ${form.values.isOwnBranch ? nothing : this.branchSearch()} ${shown ? approverBox(shown) : nothing}
      ${fileField({ label: t('Choose a picture'), kind: 'picture', ...form.bind('picture') })}`
  }

  override render() {
    const title = t('Change photo')
    const { value, isLoading } = this.staged
    // The form waits for this answer, since a pending picture must keep the user from filling in
    // another one.
    if (isLoading) return editSheet(this, { title, body: loadingRows(2) })
    // Without `save` the sheet has no buttons to send or cancel. A pending answer that lacks its
    // photo falls through to the form, and so does a failed load, which `fields` reports at its
    // top.
    if (value?.status === 'pending' && value.employeePhoto)
      return editSheet(this, {
        title,
        body: html`
          ${largePicture(value.employeePhoto, t('Your new picture'))}
          <div class="text-center">${badge('warning', 'Pending')}</div>
          <p>${t('This picture is waiting for approval. You can send another one after that.')}</p>`,
      })
    return editSheet(this, { title, body: this.fields(), save: this.send, saveText: t('Submit') })
  }
}
