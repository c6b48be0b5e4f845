/*
 * Builds the part of the entertainment form whose fields come from a configuration on the server,
 * and keeps what is entered there. The chosen type and sub-type load the field list, and the lists
 * of choices wait for it. Typed values live in the form, while the eligibility and the employee's
 * record fill the gaps only when values are read, so a late answer never overwrites typing. The
 * same merged values feed the checks, the controls and the `voucher`.
 */
import { isDay, today } from '#base/days'
import { textMessages } from '#base/texts'
import { tell } from '#frame/popups'
import { type AnyView, html, nothing, t } from '#frame/view'
import { field } from '#ui/field'
import { Following } from '#ui/following'
import { Form } from '#ui/form'
import { failedLine } from '#ui/states'
import { fieldConfiguration } from '../../bank/fields.server'
import { isValidAmount, remarksLimit } from '../../bank/filters'
import { labelledAmount } from '../../bank/read/claimParts'
import type { BankSubType } from '../../bank/setUp.server'
import { getDailyEligibility } from '../../core/eligibility.server'
import { fieldControl, fieldRows } from '../../core/fieldControls'
import { type ClaimField, isShown, withoutTaxes } from '../../core/fields'
import { GetEmployeeInfo } from '../../core/fields.server'
import { decimals } from '../../core/money'
import type { TypeAndSubType } from '../../core/request'
import { type Voucher, voucherFrom, voucherValue } from '../../core/vouchers'
import { claimYear } from '../../core/year'
import { faultsIn } from '../../form/checks'
import { ClaimAttachment } from '../attachment'
import type { EntertainmentEligibility } from './entertainment.server'
import { getFieldLists } from './lists.server'
import {
  areSamePlace,
  checkRemarksCharCount,
  convertToFloat,
  defaultClaimAmount,
  validatesInputes,
} from './rules'

const { ohSnapTitle, errorTitle } = textMessages.messageTitle

/**
 * Functions rather than values, so that each read sees the page's present choice.
 */
interface Source {
  question: () => TypeAndSubType | undefined
  subType: () => BankSubType | undefined
  eligibility: () => EntertainmentEligibility | undefined
}

/** The fields that the bank has switched on for the chosen sub-type. */
export class ConfiguredFields {
  readonly #source: Source
  readonly #form: Form<Voucher>
  readonly #attachment: ClaimAttachment
  readonly #fields
  readonly #lists
  readonly #employee
  readonly #dayBalance

  constructor(host: AnyView, source: Source) {
    const { question, subType } = source
    // A closure, since `#fields`, `#employee` and `#attachment` are assigned further down. Running
    // it before then would fail.
    const faultsOf = () => faultsIn(validatesInputes, { fields: this.#shown, values: this.#values })
    this.#source = source
    this.#form = new Form<Voucher>(host, {}, faultsOf, { title: ohSnapTitle })
    this.#attachment = new ClaimAttachment(host, {
      label: t('Attach the bill'),
      claimTypeId: () => question()?.ClaimTypeID ?? '',
    })
    this.#fields = new Following(
      host,
      question,
      async asked => withoutTaxes(await fieldConfiguration(asked, claimYear()), ['Tax']),
      { hasFields: true },
    )
    // Waits for the fields, because the lists are asked for by the keys of the fields on show.
    this.#lists = new Following(
      host,
      () => this.haveCome && question(),
      asked =>
        getFieldLists(
          asked,
          this.#shown.map(({ key }) => key),
        ),
    )
    // The record serves as a default for these two fields, so it isn't asked for when neither is
    // on show.
    this.#employee = new Following(
      host,
      () => this.shows('TelephoneNo') || this.shows('BillIssuePersonName'),
      GetEmployeeInfo,
    )
    this.#dayBalance = new Following(
      host,
      () => this.#place,
      place => getDailyEligibility(place, { isShared: !!subType()?.eligibilityDeduct, lookUp: { none: '' } }),
    )
  }

  /**
   * An empty list until the configuration has come, so callers needn't handle a missing one.
   */
  get #shown(): ClaimField[] {
    return this.#fields.value ?? []
  }

  shows(key: string) {
    return isShown(this.#shown, key)
  }

  /**
   * A value alone isn't enough: while a load is running, the fields don't count as having come.
   */
  get haveCome() {
    return !!this.#fields.value && !this.#fields.isLoading
  }

  /** What was entered, over what the eligibility and the employee's record give. */
  get #values(): Voucher {
    const eligibility = this.#source.eligibility()
    const employee = this.#employee.value
    // Undefined entries are left out, as spreading them would cover the defaults. An empty string
    // stays in: with an eligibility of 2000, a bill amount that was cleared stays empty and
    // doesn't turn back into 2000.
    const entered = Object.entries(this.#form.values).filter(([, value]) => value !== undefined)
    return {
      BillAmount: eligibility?.billAmount?.toFixed(decimals()),
      ClaimAmount: eligibility?.claimAmount?.toFixed(decimals()),
      TelephoneNo: employee?.MobileNo,
      BillIssuePersonName: employee && `${employee.FirstName} ${employee.LastName}`,
      ...Object.fromEntries(entered),
      FilePath: this.#attachment.name,
    }
  }

  /**
   * Undefined until the claim date is on show and holds a real day, so no balance is looked up for
   * a half-typed date.
   */
  get #place() {
    const question = this.#source.question()
    const { ClaimDate = '', FromPlace } = this.#form.values
    if (!question || !this.shows('ClaimDate') || !isDay(ClaimDate)) return undefined
    return { ...question, ClaimDate, CityID: FromPlace, CombinationID: 0 }
  }

  /** The values of the fields on show, and nothing else. */
  get voucher() {
    return voucherFrom(this.#shown, this.#values)
  }

  check() {
    return this.#form.check()
  }

  /** Starts empty, or from a stored claim's values. */
  start(stored: Voucher = {}) {
    // Keys held now are set to undefined, and the stored ones come after them and win. A form with
    // `Remarks` and `CGST`, started from a claim with only `Remarks`, ends with the stored
    // `Remarks` and no `CGST`.
    const emptied = Object.keys(this.#form.values).map(key => [key, undefined])
    const given = Object.keys(stored).map(key => [key, voucherValue(stored, key)])
    this.#form.reset(Object.fromEntries([...emptied, ...given]))
    this.#attachment.reset(voucherValue(stored, 'FilePath'))
  }

  /** The amounts follow the eligibility again. */
  clearAmounts() {
    // Undefined, not an empty string: only undefined lets the eligibility's amounts through in
    // `#values`.
    this.#form.set({ BillAmount: undefined, ClaimAmount: undefined })
  }

  /** Another sub-type takes over what was typed. Its choices and its eligibility are its own. */
  changeSubType() {
    const lists = this.#shown.filter(({ kind }) => kind === 'list')
    this.#form.set(Object.fromEntries(lists.map(({ key }) => [key, undefined])))
    this.clearAmounts()
  }

  /**
   * The value is set first, because `voucher` reads it back from the form. A new bill amount or
   * tax then replaces the claim amount, even one typed by hand; other fields leave it alone.
   */
  #enter(key: string, value: string) {
    this.#form.set({ [key]: value })
    const { BillAmount, Tax } = this.voucher
    if (key === 'BillAmount' || key === 'Tax')
      this.#form.set({ ClaimAmount: defaultClaimAmount(BillAmount, Tax) })
  }

  async #leave({ key, kind }: ClaimField) {
    const { FromLocation, ToLocation, [key]: value = '' } = this.#values
    // The converted amount goes back through `#enter`, so leaving the bill amount also works out
    // the claim amount again.
    if (kind === 'amount') this.#enter(key, convertToFloat(value))
    if (!key.endsWith('Location') || !areSamePlace(FromLocation, ToLocation)) return
    // Both are emptied before the message is awaited, since either of them could be the wrong one.
    this.#form.set({ FromLocation: '', ToLocation: '' })
    await tell('From and to location cannot be the same.', errorTitle)
  }

  #control = (configured: ClaimField) => {
    const { key, kind, label, isMandatory, isEditable } = configured
    // The attachment keeps its own file, so it takes the form's mark but no bound value.
    if (kind === 'file') return this.#attachment.show({ isRequired: isMandatory, ...this.#form.mark(key) })
    const value = this.#values[key] ?? ''
    // `value` and `onInput` stand after `bind` so that they win: the control shows the defaults
    // too, and typing passes through `#enter`.
    const common = { ...this.#form.bind(key), value, onInput: (text: string) => this.#enter(key, text) }
    if (kind === 'remark')
      return field({
        ...common,
        label: t(label),
        type: 'textarea',
        isDisabled: !isEditable,
        typing: checkRemarksCharCount,
        note: `(${value.length} / ${remarksLimit})`,
      })
    return fieldControl(configured, {
      ...common,
      choices: this.#lists.value?.lists[key],
      typing: kind === 'amount' ? isValidAmount() : undefined,
      max: key === 'ClaimDate' ? today() : undefined,
      // Runs the conversion of amounts and the comparison of places when the field is left, not at
      // each keystroke.
      onLeave: () => this.#leave(configured),
    })
  }

  show() {
    const balance = this.#dayBalance.value
    return this.#fields.show(
      fields => html`
        ${failedLine({ error: this.#lists.value?.error, load: this.#lists.load }, t('Some lists did not load'))}
        ${fieldRows(fields, this.#control)} ${balance ? labelledAmount(t('Balance for the day'), balance) : nothing}
        ${failedLine(this.#dayBalance, t("The day's balance did not load"))}`,
    )
  }
}
