import { AddressPopup } from './addressPopup'
import type { PensionerTransaction } from './details.server'
import { bySequence, type PensionerField, pensionerValue, toldOf } from './fields'

interface Options {
  id: string
  /** Those that the server lists for it. */
  fields: PensionerField[]
  /** Its last change, to be put right. */
  refused?: PensionerTransaction
}

/** One of the pensioner's addresses. */
export default class AddressEdit extends AddressPopup<Options> {
  protected readonly savedText = 'Address detail saved successfully!'

  protected get heading() {
    return this.stored('AddressType') || 'Edit address'
  }

  protected get fields() {
    return bySequence(this.options.fields)
  }

  protected stored(code: string) {
    return pensionerValue(this.options.fields, code)
  }

  protected override get refused() {
    return this.options.refused
  }

  protected override sent = (address: Record<string, string>) => toldOf(address, this.options.fields)
}
