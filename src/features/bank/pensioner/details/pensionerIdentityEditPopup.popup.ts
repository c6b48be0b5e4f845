/*
 * Replaces one identity number together with its proof. The unmasked numbers are fetched when the
 * popup opens; choosing a type puts the number on record for it into the form, and only then do
 * the fields for number and file appear. `save` sends the type, the number and the file. If the
 * fetch fails, the form is shown all the same below the failure, and the number has to be typed.
 */
import { mayDiscard } from '#frame/popups'
import { html, nothing, t, View } from '#frame/view'
import { failureText } from '#server/servers'
import { radios } from '#ui/choices'
import { field } from '#ui/field'
import { Form } from '#ui/form'
import { Fetched, failedLine, loadingRows } from '#ui/states'
import { capitals, digits } from '#ui/typing'
import { editSheet } from '../editSheet'
import { fileField } from '../fileField'
import { closeAndTell } from '../saving'
import { getUnMaskedIdentityDetails, updateIdentity } from './details.server'
import { pensionerValue, secretOf } from './fields'
import { type IdentityChange, identityTypes, validateIdentityDetails } from './rules'

/**
 * The keys are the values in `identityTypes`; a type that is added there needs an entry here too.
 */
const numberFields = {
  2: { label: 'PAN number', typing: capitals },
  3: { label: 'Aadhaar number', typing: digits, inputMode: 'numeric' },
} as const

const none: IdentityChange = { docType: '', docNumber: '', doc: undefined }

/** Changes one identity number, with its proof. The numbers are here in full, for as long as the popup is open. */
export default class IdentityEdit extends View<unknown, boolean> {
  /**
   * `form` is declared further down, but it is used only after the `await`, by which time the
   * constructor has set it.
   */
  private identities = new Fetched(this, async () => {
    const identities = await getUnMaskedIdentityDetails()
    // After a failure a type may be chosen already, without its number.
    if (!this.form.isUnsent) this.form.reset(none)
    return identities
  })
  private form = new Form(this, none, validateIdentityDetails)

  private handleDocumentTypeChange = async (docType: string) => {
    // Puts the mark back on the earlier choice.
    this.requestUpdate()
    // If the user keeps the input, type, number and file stay as they are.
    if (!(await mayDiscard(this))) return
    // Compared as numbers, so '02' on record would match '2'. Where a type is on record twice, the
    // last one counts.
    const stored = this.identities.value?.findLast(
      fields => Number(pensionerValue(fields, 'IdentityId')) === Number(docType),
    )
    // This clears the type and the file as well, so the new type must be set afterwards. With no
    // record, or a number that can't be read, the field is empty.
    this.form.reset({ ...none, docNumber: secretOf(stored ?? [], 'IdentityNumber') })
    // It isn't on record, so it waits with the number.
    this.form.preset({ docType })
  }

  private save = async () => {
    const reply = await this.form.send(({ docType, docNumber, doc }) =>
      updateIdentity(docType, docNumber, doc!),
    )
    await closeAndTell(this, reply, 'Identity detail saved successfully!')
  }

  private fields() {
    const { form } = this
    const type = identityTypes.find(({ value }) => value === form.values.docType)
    const number = type && numberFields[type.value]
    return html`
      ${radios({
        label: t('Document Type'),
        isInline: true,
        choices: identityTypes.map(({ value, label }) => ({ value: String(value), label: t(label) })),
        ...form.bind('docType'),
        onChange: this.handleDocumentTypeChange,
      })}
      ${
        number
          ? html`${field({ ...number, label: t(number.label), ...form.bind('docNumber') })}
            ${fileField({ label: t('Choose the proof'), kind: 'proof', ...form.bind('doc') })}`
          : nothing
      }`
  }

  override render() {
    const { value, error } = this.identities
    const title = t('Edit identity')
    // Until the fetch has either a value or an error, there is no form and no save.
    if (!value && !error) return editSheet(this, { title, body: loadingRows(1) })
    return editSheet(this, {
      title,
      save: this.save,
      body: html`${failedLine(this.identities, failureText(error))} ${this.fields()}`,
    })
  }
}
