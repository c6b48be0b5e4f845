/*
 * Lets a pensioner change two phone numbers and an e-mail address. The values come from the
 * section's fields, fill the form and serve again as the measure for its checks. On saving,
 * `toldOf` filters them, `updateContactDetails` sends them and `closeAndTell` takes the reply.
 */
import { html, t, View } from '#frame/view'
import { field } from '#ui/field'
import { Form } from '#ui/form'
import { digits, without } from '#ui/typing'
import { editSheet } from '../editSheet'
import { closeAndTell } from '../saving'
import { updateContactDetails } from './details.server'
import { type PensionerField, pensionerValue, toldOf } from './fields'
import { validateContactDetails } from './rules'

export default class ContactDetailsEdit extends View<{ fields: PensionerField[] }, boolean> {
  private form = new Form(
    this,
    { MobileNumber: '', AlternateMobileNumber: '', PersonalEmailId: '' },
    details => validateContactDetails(details, this.stored),
  )

  /**
   * Worked out from the options at each use, so that the form's start and the comparison in its
   * checks rest on the same values. A field that the record lacks gives ''.
   */
  private get stored() {
    const { fields } = this.options
    return {
      MobileNumber: pensionerValue(fields, 'MobileNumber'),
      AlternateMobileNumber: pensionerValue(fields, 'AlternateMobileNumber'),
      PersonalEmailId: pensionerValue(fields, 'PersonalEmailId'),
    }
  }

  override init() {
    this.form.reset(this.stored)
  }

  /**
   * An emptied alternate number is sent if the record lists that field, so an old number can be
   * cleared; where the record doesn't list it, the blank is left out.
   */
  private save = async () => {
    const reply = await this.form.send(details => updateContactDetails(toldOf(details, this.options.fields)))
    await closeAndTell(this, reply, 'Contact detail saved successfully!')
  }

  override render() {
    const phone = { type: 'tel', typing: digits } as const
    return editSheet(this, {
      title: t('Contact Details'),
      save: this.save,
      body: html`
        ${field({ label: t('Mobile number'), ...phone, ...this.form.bind('MobileNumber') })}
        ${field({ label: t('Alternate mobile number'), ...phone, ...this.form.bind('AlternateMobileNumber') })}
        ${field({ label: t('Personal e-mail'), type: 'email', typing: without(/\s/), ...this.form.bind('PersonalEmailId') })}`,
    })
  }
}
