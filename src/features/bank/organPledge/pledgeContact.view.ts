/*
 * Shows the emergency contact in one row of the pledge and lets the user change it in a second
 * popup. After a save there the contact is loaded again, so that the row follows the record.
 */
import { getEmergencyContact } from '#features/bank/pensioner/details/address.server'
import { showSecondPopup } from '#frame/popups'
import { html, t, View } from '#frame/view'
import { Fetched, failedLine } from '#ui/states'
import { detailRow } from './detailRow'

/** Who is to be told of the pledge. */
export default class PledgeContact extends View {
  private contact = new Fetched(this, getEmergencyContact)

  private openEditContactDetails = async () => {
    if (await showSecondPopup('pensionerEditContactDetailsPopup', { contact: this.contact.value }))
      this.contact.load()
  }

  override render() {
    return html`<div class="pledge-contact">${this.row()}</div>`
  }

  private row() {
    const { value, error, isLoading } = this.contact
    const label = t('Emergency contact')
    if (isLoading) return detailRow(label, t('Loading'))
    if (error) return failedLine(this.contact, t('Your emergency contact did not load'))
    // A missing part takes its comma with it, and with nobody named the row holds an empty text
    // beside the edit action.
    const known = [value?.contactPersonName, value?.contactNo].filter(Boolean)
    return detailRow(label, known.join(', '), this.openEditContactDetails)
  }
}
