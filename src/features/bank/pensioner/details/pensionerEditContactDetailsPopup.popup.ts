/*
 * Fits `AddressPopup` to an emergency contact: it supplies the texts, a fixed list of fields and
 * the stored value for a field code. Without a `contact` in the options, the values are those of a
 * new one.
 */
import type { AddressField } from './address'
import type { EmergencyContact } from './address.server'
import { AddressPopup } from './addressPopup'

const fields: AddressField[] = [
  { fieldCode: 'ContactPersonName', fieldDescription: 'Contact person', isRequired: true },
  { fieldCode: 'FamilyRelation', fieldDescription: 'Relation' },
  { fieldCode: 'ContactNo', fieldDescription: 'Contact number', isRequired: true },
  { fieldCode: 'AddressLine', fieldDescription: 'Address line' },
  { fieldCode: 'Country', fieldDescription: 'Country' },
  { fieldCode: 'State', fieldDescription: 'State' },
  { fieldCode: 'PinCode', fieldDescription: 'Pin code' },
]

const ofNewContact: Record<string, string> = { AddressId: '0', AddressType: 'EMERGENCYContact' }

/** Who is to be told in an emergency. */
export default class EmergencyContactEdit extends AddressPopup<{ contact?: EmergencyContact }> {
  protected readonly heading = 'Emergency contact'
  protected readonly savedText = 'Contact detail saved successfully!'

  protected get fields() {
    return fields
  }

  protected stored(code: string) {
    const contact: Record<string, string> = this.options.contact ?? {}
    // The contact's keys begin in lower case, so 'ContactNo' is looked up as 'contactNo'. An empty
    // value falls through to the defaults, which give a new contact the `AddressId` '0'.
    return contact[code[0]!.toLowerCase() + code.slice(1)] || ofNewContact[code] || ''
  }
}
