/*
 * Takes one identity document through a form and sends it. Questions and address come ready from
 * the caller, and a stored record is laid over the questions, so adding and changing share one
 * path. `save` keeps a fixed order: check, ask about replacing, encipher the number, send.
 */
import { tell } from '#frame/popups'
import { html, t, View } from '#frame/view'
import { sheet } from '#ui/sheet'
import type { Questions } from '../../form/answers'
import type { ProfileStoredRecord } from '../../form/fields'
import { knownOf } from '../../form/keyValue'
import { type FormKind, ProfileForm } from '../../form/profileForm'
import { encipher } from '../cipher'
import type { Addressed } from './family.server'
import { saveFamilyIdentityDetails } from './identity.server'

interface Options {
  /** None for a document that is being added. */
  dataModel?: ProfileStoredRecord
  questions: Questions & FormKind
  to: Addressed
  onSaved: () => void
}

/** Records a family member's identity document, or changes one. */
export default class FamilyIdentityPopup extends View<Options> {
  private form = new ProfileForm(
    this,
    () => ({ ...this.options.questions, record: this.options.dataModel }),
    {
      isEager: true,
    },
  )

  private save = async () => {
    // The check comes first, so the question about replacing is asked only for answers that
    // passed.
    if (!this.form.check() || !(await this.form.mayReplace())) return
    const { dataModel, to, onSaved } = this.options
    const { answers } = this.form
    const values = knownOf(answers)
    // The key is the configured field's own code, the one `values` is looked up by. An empty
    // number skips the enciphering.
    const number = answers.field('Number')?.fieldCode ?? ''
    if (values[number]) values[number] = encipher(values[number])

    const { isSaved, message } = await this.form.send(() =>
      saveFamilyIdentityDetails(to, dataModel?.id, values),
    )
    // A refusal returns before `close`, so the popup stays open with what was filled in.
    if (!isSaved) return tell(message || 'Please provide the valid family identity details', 'Alert!!')
    await tell(message || 'Details saved successfully', 'Success')
    this.close()
    onSaved()
  }

  override render() {
    return sheet(this, {
      title: t(this.options.dataModel ? 'Edit Identity Details' : 'Add Identity Details'),
      body: this.form.show(),
      foot: html`<button class="btn btn-primary w-100" ?disabled=${!this.form.maySave}>${t('Save')}</button>`,
      onSubmit: this.save,
    })
  }
}
