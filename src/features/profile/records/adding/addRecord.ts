/*
 * Shows a popup form for one new row of a profile section and saves it. The section's options and
 * the subclass's kind together set up the form; save checks it, narrows the changes to the
 * section's fields, sends them and closes the popup with true.
 */
import { textMessages } from '#base/texts'
import { tell } from '#frame/popups'
import { html, t, View } from '#frame/view'
import { approverRows } from '#ui/approverRows'
import { sheet } from '#ui/sheet'
import type { Approval } from '../../approval'
import type { FieldConfig, ProfileStoredRecord } from '../../form/fields'
import { configuredIn } from '../../form/keyValue'
import { type FormKind, ProfileForm } from '../../form/profileForm'
import { setAboutMe } from '../../form/section.server'
import type { SectionKind } from '../../form/sectionForm.view'
import type { ProfileSection } from '../../profile.server'

/** What a section of rows hands the popup that adds one. */
interface Options {
  title: string
  tabId: string | number
  section: ProfileSection
  kind: SectionKind
  fields: FieldConfig[]
  role: string
  approval: Approval
}

/** The form of a new row. Gives true once the row is saved. */
export abstract class AddRecord extends View<Options, boolean> {
  /** All in which it differs from the form of the section's stored rows. */
  protected abstract readonly kind: FormKind

  /**
   * The setup is a function because this field is made before the subclass has set its kind; read
   * at once, kind would be undefined.
   */
  protected form = new ProfileForm(
    this,
    () => {
      const { kind, fields } = this.options
      // Later entries win: the popup's kind over the section's, and the fields over both.
      return { ...kind, ...this.kind, fields: kind.withOwn?.(fields) ?? fields }
    },
    { title: textMessages.messageTitle.ohSnapTitle },
  )

  protected get heading() {
    return this.options.title
  }

  private save = async () => {
    if (!this.form.check()) return
    const { tabId, section, role, approval, kind, fields } = this.options
    // Narrowed by the section's fields, not by those from withOwn: the bank test expects a
    // keyValue without ConfirmAccountNo.
    const values = configuredIn(fields, this.form.changes)
    if (!Object.keys(values).length) return tell('No Changes were made!')
    const { missing } = this.form
    // A stored row counts as the new one when nothing entered in the section's fields is missing
    // from it.
    const isIt = (record: ProfileStoredRecord) => {
      const stored = { ...record, values: kind.valuesOf?.(record.values) ?? record.values }
      return !Object.keys(configuredIn(fields, missing(stored))).length
    }
    const change = { tabId, sectionId: section.sectionId, role, approval, row: { id: '' }, values, isIt }
    const { isSaved, title, message } = await this.form.send(() => kind.save?.(change) ?? setAboutMe(change))
    await tell(message, title)
    // A refused save leaves the popup open with what was typed.
    if (isSaved) this.close(true)
  }

  override render() {
    return sheet(this, {
      title: this.heading,
      body: html`${this.form.show()} ${approverRows(this.options.approval.approvers)}`,
      foot: html`<button class="btn btn-primary w-100" ?disabled=${!this.form.maySave}>${t('Save')}</button>`,
      onSubmit: this.save,
    })
  }
}
