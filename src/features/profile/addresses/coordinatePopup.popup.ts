/*
 * Shows the form for one address or contact in a sheet and saves it. The mode picks the block and
 * the question asked beforehand, and the page passes in the record, the configured fields and the
 * approval. A save goes through the check and the question to the server, then lets the page know,
 * and closes the sheet only if it went well.
 */
import { textMessages } from '#base/texts'
import { confirm, tell } from '#frame/popups'
import { toastAlert } from '#frame/toast'
import { html, nothing, t, View } from '#frame/view'
import { approverRows } from '#ui/approverRows'
import { sheet } from '#ui/sheet'
import type { Approval } from '../approval'
import type { FieldConfig, ProfileStoredRecord } from '../form/fields'
import { ProfileForm } from '../form/profileForm'
import { saveAddress } from './addresses.server'
import { addressForm, blockFields, blocks, withRelation } from './blocks'

/**
 * Adding and editing a contact share one block, so the two differ only in their question and in
 * the words that report success.
 */
const modes = {
  presentAddress: { block: blocks.presentAddress, question: '' },
  permanentAddress: { block: blocks.permanentAddress, question: '' },
  emergencyContact: {
    block: blocks.emergencyContact,
    question: 'Do you really want to add new emergency contact?',
  },
  emergencyContactEdit: {
    block: blocks.emergencyContact,
    question: 'Do you really want to update the changes?',
  },
}

export type Mode = keyof typeof modes

interface Options {
  sectionName: Mode
  dataModel?: ProfileStoredRecord
  /** Those of the whole tab. */
  configured: FieldConfig[]
  approval: Approval
  /** The server has answered a save, well or not. */
  onAnswered: () => void
}

const { messageTitle } = textMessages

/** Changes an address, or adds or changes an emergency contact. */
export default class CoordinatePopup extends View<Options> {
  /**
   * The relation is put under the code of the field that the merge left, so the merge comes first.
   * A new contact has no record to start from.
   */
  private form = new ProfileForm(this, () => {
    const { configured, dataModel } = this.options
    const fields = blockFields(this.mode.block, configured)
    return { ...addressForm, fields, record: dataModel && withRelation(dataModel, fields) }
  })

  private get mode() {
    return modes[this.options.sectionName]
  }

  private save = async () => {
    const { dataModel, approval, onAnswered } = this.options
    const { block, question } = this.mode
    const { changes } = this.form
    // Comes before the check, so an untouched form isn't marked for its mandatory fields.
    if (!Object.keys(changes).length) return tell('No changes made')
    if (!this.form.check()) return
    if (question && !(await confirm({ title: t(messageTitle.alert), message: t(question) }))) return

    // Without an id the contact is added. If sending throws, the sheet stays open and the page
    // reads nothing again.
    const { isSaved, message } = await this.form.send(() =>
      saveAddress(block.saveKey, dataModel?.id, changes, approval),
    )
    // Comes before the outcome is looked at, because a refusal may mean that the stored record has
    // changed.
    onAnswered()
    if (!isSaved)
      return tell(
        message || `Please provide the ${block.name.toLowerCase()} details`,
        messageTitle.errorTitle,
      )
    this.close()
    const done =
      this.options.sectionName === 'emergencyContact' ? 'added successfully' : 'modified successfully'
    // With approvers nothing is stored yet, so the message says `sent for approval`, whether the
    // contact was added or changed.
    const outcome = approval.approvers.length ? 'sent for approval' : done
    const told = `${block.name} details has been ${outcome}`
    // Who was asked before knows what they did.
    if (question) toastAlert(t(told))
    else await tell(told, messageTitle.errorTitle)
  }

  override render() {
    const { block } = this.mode
    // Save has no `type` and therefore submits, which runs `save`; Reset is marked as a plain
    // button so that it doesn't.
    return sheet(this, {
      title: t(block.title),
      body: html`${this.form.show()} ${approverRows(this.options.approval.approvers)}`,
      foot: html`<div class="d-flex gap-2">
        ${
          block === blocks.emergencyContact
            ? html`<button class="btn btn-light flex-fill" type="button" @click=${() => this.form.reset()}>
                ${t('Reset')}
              </button>`
            : nothing
        }
        <button class="btn btn-primary flex-fill">${t('Save')}</button>
      </div>`,
      onSubmit: this.save,
    })
  }
}
