/*
 * Builds the sheet on which a pensioner edits an address or an emergency contact, leaving the
 * heading, the fields and the record to a subclass. On opening, init fills the form from the
 * record, overlaid with a refused change if there is one. A field is drawn by its code, as a typed
 * text, a place or a relation. Saving turns the values back into codes, sends them with the
 * address's id and type, and hands the reply to closeAndTell.
 */
import { html, nothing, t, View } from '#frame/view'
import { type Field, field } from '#ui/field'
import { Following } from '#ui/following'
import { Form } from '#ui/form'
import { masterField } from '#ui/masterList'
import { PlaceFields } from '#ui/place'
import { digits } from '#ui/typing'
import { editSheet } from '../editSheet'
import { closeAndTell } from '../saving'
import {
  type AddressField,
  addressLineLimit,
  chosenCodes,
  flattened,
  isChosenCode,
  isTypedCode,
  storedAddress,
  type TypedCode,
  validateAddress,
} from './address'
import { updateAddress } from './address.server'
import type { PensionerTransaction } from './details.server'
import { getCitiesList, getCountriesList, getRelations, getStatesList } from './masters.server'

const phone = { type: 'tel', typing: digits } as const

/**
 * Keyed by TypedCode, so a new typed code does not compile until it has an entry here.
 */
const looks: Record<TypedCode, Partial<Field>> = {
  AddressLine: { type: 'textarea' },
  FullAddress: { type: 'textarea' },
  // Abroad it may hold letters.
  PinCode: { autocapitalize: 'characters' },
  ContactPersonName: { autocapitalize: 'words' },
  ContactNo: phone,
  MobileNo: phone,
  LandlineNo: { type: 'tel' },
}

/** The form for an address or an emergency contact. Gives true after a save. */
export abstract class AddressPopup<Options> extends View<Options, boolean> {
  protected abstract readonly heading: string
  protected abstract readonly savedText: string
  /** In the order in which they stand. */
  protected abstract get fields(): AddressField[]
  /** What the record holds under a field's code. */
  protected abstract stored(code: string): string
  /** The form starts with a change that was refused. */
  protected get refused(): PensionerTransaction | undefined {
    return undefined
  }
  /** What is sent of the values. */
  protected sent = (address: Record<string, string>) => address

  /**
   * Begins blank and gets its values in init. The validation reads the fields and the record
   * through this when it runs, so it meets what the subclass gives at that time.
   */
  private form = new Form(
    this,
    storedAddress(() => ''),
    address => validateAddress(address, this.fields, code => this.stored(code)),
  )
  private place = new PlaceFields(this, this.form, 'PinCode', {
    countries: getCountriesList,
    states: getStatesList,
    cities: getCitiesList,
  })
  /**
   * Follows a constant, since the relations depend on no other field, unlike the states and
   * cities.
   */
  private relations = new Following(this, () => true, getRelations)

  override init() {
    const { changes = [] } = this.refused ?? {}
    const entered = new Map(changes.map(({ fieldCode, newValue }) => [fieldCode, newValue]))
    // A name alone would go back with the id on record.
    for (const code of Object.keys(chosenCodes)) if (!entered.has(`${code}Id`)) entered.delete(code)
    // With ?? an entered empty text counts as an answer, so a field that the refused change had
    // cleared stays empty and does not fall back to the record.
    this.form.reset(storedAddress(code => entered.get(code) ?? this.stored(code)))
  }

  private save = async () => {
    const which = { AddressId: this.stored('AddressId'), AddressType: this.stored('AddressType') }
    // The comparison is with the record and not with what the form opened with, so refused values
    // that nobody touched are sent again.
    const reply = await this.form.send(address =>
      updateAddress({ ...which, ...this.sent(flattened(address, code => this.stored(code))) }),
    )
    await closeAndTell(this, reply, this.savedText)
  }

  private refusal() {
    if (!this.refused) return nothing
    return html`<p class="box py-2 bg-danger-subtle text-danger-emphasis">
      <span><b class="d-block">${t('Your last change was rejected')}</b> ${this.refused.remark}</span>
    </p>`
  }

  private charactersLeft() {
    const left = addressLineLimit - this.form.values.AddressLine.length
    return html`<small class=${left < 0 ? 'text-danger-emphasis' : 'text-primary'}>${t('Characters left')}: ${left}</small>`
  }

  private control({ fieldCode: code, fieldDescription }: AddressField) {
    const label = t(fieldDescription || code)
    if (isTypedCode(code))
      return html`${field({ label, ...looks[code], ...this.form.bind(code) })}
      ${code === 'AddressLine' ? this.charactersLeft() : nothing}`
    // A code that is neither typed nor chosen is not drawn, and validateAddress passes over it
    // too.
    if (!isChosenCode(code)) return nothing
    const name = chosenCodes[code]
    return name === 'relation'
      ? masterField(this.relations, { label, ...this.form.bind(name) })
      : this.place.field(name, label)
  }

  override render() {
    return editSheet(this, {
      title: t(this.heading),
      save: this.save,
      body: html`${this.refusal()} ${this.fields.map(one => this.control(one))}`,
    })
  }
}
