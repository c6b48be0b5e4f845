/*
 * Shows one fixed section as a reading card or, after Edit, as an editing card. The record comes
 * from the table that the kind names, and ProfileForm works on it together with the fields, some
 * of them locked by the company. Saving checks the form, sends the changed values, then closes the
 * form and loads the record again. A refused save offers a retry with the same changes.
 */
import { textMessages } from '#base/texts'
import { leadTo } from '#frame/focus'
import { alert, mayDiscard, tell } from '#frame/popups'
import { state, t, View } from '#frame/view'
import { Fetched } from '#ui/states'
import { staying } from '#ui/staying'
import { type FieldConfig, isSame, type ProfileValues } from '../../form/fields'
import { type FormKind, ProfileForm } from '../../form/profileForm'
import { editingCard, readingCard } from '../../form/recordCard'
import { getAboutMasterDetails, saveAboutMe } from './fixedForm.server'

/** A form whose fields the app knows. */
export interface FixedKind extends FormKind {
  fields: FieldConfig[]
  /** The table of `getAboutMasterDetails` that holds its record. */
  table: string
  /** The value in a save's reply that tells whether the change waits. */
  flag: string
}

/** What the page hands the view of a region. */
export interface RegionOptions {
  sectionId: number
  name: string
  /** The company's entries for this section: they can lock a fixed field. */
  configured: FieldConfig[]
  onSaved: () => void
}

const { ohSnapTitle, success } = textMessages.messageTitle

export default class FixedForm extends View<RegionOptions & { kind: FixedKind }> {
  @staying @state() private isInEdit = false
  private record = new Fetched(this, () => getAboutMasterDetails(this.options.kind.table))
  /**
   * Given as a function, so the form can read the present record and locks. `fields` comes after
   * the spread because it must replace the kind's own list.
   */
  private form = new ProfileForm(this, () => ({
    ...this.options.kind,
    fields: this.fields,
    record: this.record.value,
  }))

  private get fields() {
    const { kind, configured } = this.options
    // The company's entries can take editing away but never grant it: a field without an entry
    // keeps its own flag, and so does one whose entries allow editing.
    return kind.fields.map(field => {
      const isLocked = configured.some(
        ({ fieldCode, editFlag }) => isSame(fieldCode, field.fieldCode) && !editFlag,
      )
      return isLocked ? { ...field, editFlag: false } : field
    })
  }

  private updateDetails = () => {
    this.isInEdit = true
    leadTo(this, 'form')
  }

  private cancelUpdate = () => {
    this.isInEdit = false
    this.form.reset()
  }

  private save = async () => {
    if (!this.form.check()) return
    // A submit without changes sends nothing; after the message the form closes as if cancelled.
    const { changes } = this.form
    await (Object.keys(changes).length
      ? this.send(changes)
      : tell('No Changes were made!').then(this.cancelUpdate))
  }

  private async send(changes: ProfileValues): Promise<void> {
    const { sectionId, kind, onSaved } = this.options
    const { isSaved, isApplied, message } = await this.form.send(() =>
      saveAboutMe(sectionId, changes, kind.flag),
    )
    // A refusal leaves the form in edit with its typed values, so Cancel in the alert returns the
    // user to them.
    if (!isSaved) return this.refused(changes, message || 'Please Provide proper details')
    // The form closes and resets before the new record is asked for, so the old answers aren't
    // laid over it.
    this.cancelUpdate()
    this.record.loadAnew()
    onSaved()
    const waiting = 'Record sent for approval to get modified in About Me details'
    // The server's own message is used just where the change applies at once; a waiting change
    // gets the fixed text.
    await tell(isApplied ? message || 'Saved Successfully' : waiting, success)
  }

  private async refused(changes: ProfileValues, message: string) {
    const answer = await alert({
      title: t(ohSnapTitle),
      message,
      btnText: t('Retry'),
      secondBtnTxt: t('Cancel'),
    })
    // This leads back into send(), so each further refusal asks again until the save succeeds or
    // the user stops.
    if (answer === 'main') await this.send(changes)
  }

  override render() {
    const { name } = this.options
    return this.record.show(record =>
      this.isInEdit
        ? editingCard(this.form, {
            name,
            saveLabel: t('Submit'),
            onSave: this.save,
            onCancel: async () => (await mayDiscard(this)) && this.cancelUpdate(),
          })
        : readingCard(this.form, { name, record, onEdit: this.updateDetails }),
    )
  }
}
