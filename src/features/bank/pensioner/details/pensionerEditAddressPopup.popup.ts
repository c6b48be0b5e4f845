import { AddressPopup } from './addressPopup'
import { bySequence, type PensionerField, pensionerValue, toldOf } from './fields'

/** One of the pensioner's addresses, with the fields that the server lists for it. */
export default class AddressEdit extends AddressPopup<{ id: string; fields: PensionerField[] }> {
  protected readonly heading = 'Edit address'
  protected readonly savedText = 'Address detail saved successfully!'

  protected get fields() {
    return bySequence(this.options.fields)
  }

  protected stored(code: string) {
    return pensionerValue(this.options.fields, code)
  }

  protected override sent = (address: Record<string, string>) => toldOf(address, this.options.fields)
}
