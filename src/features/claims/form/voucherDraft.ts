import { isDay } from '#base/days'
import { textMessages } from '#base/texts'
import { user } from '#base/user'
import { tell } from '#frame/popups'
import { type AnyView, t } from '#frame/view'
import type { Asked } from '#server/servers'
import { Form } from '#ui/form'
import { amount } from '#ui/money'
import type { ClaimInHand } from '../core/claimInHand'
import { type ClaimLists, chosenOf } from '../core/fieldControls'
import { type ClaimField, isShown } from '../core/fields'
import { type ClaimPeriod, GetEmployeeInfo } from '../core/fields.server'
import { claimMasters } from '../core/masters'
import { GetFuelRate } from '../core/masters.server'
import { claimMoney } from '../core/money'
import { personalCar, type Voucher, valuesFrom, voucherFrom } from '../core/vouchers'
import { whileTyping } from '../core/whileTyping'
import { faultsIn } from './checks'
import {
  askForBillDate,
  type ChildChoice,
  childCells,
  childChoices,
  noChild,
  readChild,
  schoolingLists,
} from './childEducation'
import { FieldChoices } from './fieldChoices'
import {
  afterChange,
  claimDateChanged,
  claimProposed,
  distanceAmount,
  inForce,
  isOwnClaim,
  isYetToCome,
  lockedBy,
  normalised,
  rateTimesDistance,
  type Setting,
} from './rules'
import type { DraftVariant } from './variants'

/** Where a sub-type's voucher takes the place of another one's. The fields that both have stay what they are. */
interface Place {
  /** Their view's own form: its faults are those of the present draft. */
  form: Form<Voucher>
  before?: VoucherDraft
}

/** The form of a view whose user may choose another sub-type. */
export const formOf = (host: AnyView, present: () => VoucherDraft | undefined) =>
  new Form<Voucher>(host, {}, () => present()?.faults ?? {}, {
    title: ohSnapTitle,
    loss: () => 'This voucher has not been added.',
  })

interface Start {
  /** Given where the sub-type may change while the form is open. */
  place?: Place
  claim: ClaimInHand
  variant: DraftVariant
  subTypeId: string
  fields: ClaimField[]
  /** The voucher that is being changed. */
  stored?: Voucher
  /** The voucher whose place this one takes, as it is of another sub-type. */
  replaced?: Voucher
  period: () => ClaimPeriod | undefined
  /** Where more fields are locked than the draft knows of. */
  locked?: () => string[]
}

const { ohSnapTitle } = textMessages.messageTitle

const emptied = (values: Voucher): Voucher =>
  Object.fromEntries(Object.keys(values).map(key => [key, undefined]))

/** A voucher while it is being entered: its values, its lists, and all that follows from a change of one field. */
export class VoucherDraft {
  form: Form<Voucher>
  readonly lists: FieldChoices
  readonly fields: ClaimField[]
  readonly #host: AnyView
  readonly #start: Start
  #hasFuelRate = false
  #isBillTyped = false
  /** Filled in for the claim date. */
  #ofDay: Voucher = {}
  #isClaimTyped: boolean
  /** The amounts that were typed before a travel mode brought its own. */
  #typedAmounts: Voucher = {}
  #children: ChildChoice[] = []
  #pricing?: Promise<void>
  #dating?: Promise<unknown>
  #listed: Promise<void>
  /** Most lists are the same for the next sub-type: the user may choose before its own have come. */
  #before: ClaimLists

  constructor(host: AnyView, start: Start) {
    const { claim, variant, fields, stored, place } = start
    this.#host = host
    this.#start = start
    this.fields = fields
    const first = this.#firstValues()
    this.form = place?.form ?? new Form(host, first, () => this.faults, { title: ohSnapTitle })
    this.#before = place?.before?.lists.choices ?? {}
    if (place?.before) place.before.#end()
    place?.form.reset({ ...emptied(place.form.values), ...first })
    this.lists = new FieldChoices(host, { claim, variant, fields, voucher: () => this.voucher })
    this.#listed = this.lists.load()
    if (place?.before) this.#listed.then(() => this.#dropUnlisted(first))
    // One that has come back goes on as it was.
    const known = stored ?? (this.form.isChanged ? this.form.values : undefined)
    this.#isClaimTyped = this.#isOwnClaim(known ? this.form.values : claim.typed)
    if (!stored) this.#completePerson()
    if (known) {
      this.#hasFuelRate = !!amount(known.BillAmount)?.eq(distanceAmount(known) ?? -1)
      this.#isBillTyped = !this.#hasFuelRate
      this.#listChildren()
    }
  }

  /** What still comes for it changes nothing in the form of its successor. */
  #end() {
    const { values } = this.form
    this.form = { values, set() {}, preset() {} } as unknown as Form<Voucher>
  }

  /** What was chosen from a list of before, and isn't in this one. */
  #dropUnlisted(first: Voucher) {
    const { values } = this.form
    const { choices } = this.lists
    const isUnlisted = (key: string) =>
      values[key] && values[key] !== first[key] && choices[key] && !chosenOf(choices[key], values[key])
    const keys = this.fields.map(({ key }) => key).filter(key => claimMasters[key] && isUnlisted(key))
    if (keys.length) this.set(Object.fromEntries(keys.map(key => [key, ''])))
  }

  get faults(): Record<string, string> {
    const { claim, fields, variant, period } = this.#start
    const faults = faultsIn(variant.checks, { fields, values: this.values, period: period() })
    const month = variant.rules.includes(claimDateChanged) && Number(this.values.BillMonth)
    if (month && isYetToCome(month, claim.year)) faults.BillMonth ??= 'This month has yet to come.'
    if (this.#isPaidByDistance && !amount(this.values.Distance)?.gt(0))
      faults.Distance ??= 'Please enter the distance.'
    if (this.#isBeyondChild) faults.ClaimAmount = this.#childBalance
    const open = Object.entries(faults).filter(([key]) => this.#isOpen(key))
    // What is worked out is put right through what is entered.
    return open.length ? Object.fromEntries(open) : faults
  }

  /** Another sub-type's form begins with what stood in those fields of the last one that it has too. */
  takeOver() {
    const { typed } = this.#start.claim
    if (!typed) return
    const known = valuesFrom(this.fields, typed)
    const valuesOf = (fields: ClaimField[]) => Object.fromEntries(fields.map(({ key }) => [key, known[key]]))
    const kept = this.fields.filter(
      ({ key, kind, isEditable }) => (isEditable || kind === 'file') && (known[key] || key in typed),
    )
    const values = valuesOf(kept.filter(({ kind }) => kind !== 'list'))
    this.#chooseAgain(valuesOf(kept.filter(({ kind }) => kind === 'list')))
    this.set(values)
    // An amount that was typed counts more than one that only follows from the others, and others follow from it.
    const { locked } = this
    for (const [key, value] of Object.entries(values))
      if (!locked.includes(key) && this.form.values[key] !== value) this.set({ [key]: value })
  }

  /** What the new lists hold too, as though the user chose it there. A child would bring amounts of its own. */
  async #chooseAgain({ ChildNameEducation: _, ...chosen }: Voucher) {
    const start = this.form.values
    await this.#listed
    for (const [key, value] of Object.entries(chosen)) {
      const present = this.form.values[key]
      const isOpen = value && value !== present && (!present || present === start[key])
      if (isOpen && chosenOf(this.lists.choices[key], value)) await this.enter(key, value)
    }
  }

  #firstValues(): Voucher {
    const { fields, stored } = this.#start
    if (stored)
      return {
        ...valuesFrom(fields, stored),
        ...Object.fromEntries(childCells.map(key => [key, stored[key]])),
      }
    const name = [user?.FirstName, user?.MiddleName, user?.LastName].join(' ')
    return valuesFrom(fields, { BillIssuePersonName: name.trim() && name, TelephoneNo: user?.MobileNo })
  }

  /** Fills in what the login doesn't know of the user; where that fails the fields stay empty. */
  async #completePerson() {
    const lacking = () => ['BillIssuePersonName', 'TelephoneNo'].filter(key => this.form.values[key] === '')
    const person = lacking().length ? await GetEmployeeInfo().catch(() => undefined) : undefined
    if (!person) return
    const known: Voucher = {
      BillIssuePersonName: `${person.FirstName} ${person.LastName}`,
      TelephoneNo: person.MobileNo,
    }
    this.form.preset(Object.fromEntries(lacking().map(key => [key, known[key]])))
  }

  get #question() {
    return { ClaimTypeID: this.#start.claim.typeId, ClaimSubTypeID: this.#start.subTypeId }
  }

  #shows = (key: string) => isShown(this.fields, key)

  #isOwnClaim = (values: Voucher = {}) => isOwnClaim(values, this.#shows)

  get #setting(): Setting {
    const { type, year } = this.#start.claim
    const { subTypeId } = this.#start
    return {
      shows: this.#shows,
      typeName: type?.claimDesc ?? '',
      subTypeId,
      year,
      hasFuelRate: this.#hasFuelRate,
      isClaimTyped: this.#isClaimTyped,
    }
  }

  get #isPaidByDistance() {
    return this.#start.variant.rules.includes(rateTimesDistance) && rateTimesDistance.applies!(this.#setting)
  }

  /** The claim's vouchers without this one. */
  get others() {
    const { claim, stored, replaced = stored } = this.#start
    return claim.vouchers.filter(voucher => voucher !== replaced)
  }

  get #given() {
    return this.#start.variant.given?.(this.form.values) ?? {}
  }

  /** What was entered, with what follows from it. */
  get values(): Voucher {
    return { ...this.form.values, ...this.#given }
  }

  /** A field's value; a stored choice is found in its list once that has come. */
  valueOf(key: string) {
    const value = this.values[key] ?? ''
    return String(chosenOf(this.lists.choices[key], value)?.value ?? value)
  }

  /** One's own car is in no list of the company's. */
  choicesOf(key: string) {
    if (key === 'CarNo' && this.form.values.CarNo === personalCar)
      return [{ value: personalCar, label: personalCar }]
    return this.lists.choices[key] ?? (claimMasters[key] && this.#before[key])
  }

  /** The voucher as it would be added now. */
  get voucher(): Voucher {
    const values = Object.fromEntries(this.fields.map(({ key }) => [key, this.valueOf(key)]))
    const ofChild = values.ChildNameEducation ? childCells.map(key => [key, this.form.values[key]]) : []
    return {
      ClaimSubTypeID: this.#start.subTypeId,
      ...voucherFrom(this.fields, values),
      ...Object.fromEntries(ofChild),
    }
  }

  /** The fields whose values are worked out. */
  get locked() {
    const { values } = this.form
    const car = values.CarNo === personalCar ? ['CarNo'] : []
    return [
      ...Object.keys(this.#given),
      ...car,
      ...lockedBy(this.#start.variant.rules, values, this.#setting),
    ]
  }

  /** Whether other values always follow from a field. */
  isReckoned(key: string) {
    const rules = inForce(this.#start.variant.rules, this.#setting)
    return rules.some(rule => rule !== claimProposed && rule.reads.includes(key))
  }

  #isOpen(key: string) {
    const field = this.fields.find(one => one.key === key)
    const locked = this.#start.locked?.() ?? this.locked
    return !!field && (field.isEditable || field.kind === 'file') && !locked.includes(key)
  }

  /** Changes values as the form itself does: the rules run, but nothing is looked up. */
  set(values: Voucher) {
    const all = { ...this.form.values, ...values }
    this.form.set(afterChange(this.#start.variant.rules, all, Object.keys(values), this.#setting))
  }

  /** The user has changed a field. */
  async enter(key: string, value: string) {
    const { claim } = this.#start
    claim.typed = { ...claim.typed, [key]: value }
    if (key === 'ClaimAmount')
      this.#isClaimTyped = this.#isOwnClaim({ ...this.form.values, ClaimAmount: value })
    this.set({ [key]: value, ...(key === 'ClaimAmount' && { ChildBalance: '' }) })
    this.#answer(key, value)
    if (key === 'BillAmount') this.#isBillTyped = true
    if (key === 'ClaimDate' && isDay(value)) {
      const following = Promise.all([
        this.#dateChanged(value),
        this.#readChild(whileTyping(this.#host.signal)),
      ])
      // Without its answer the child is missing, and the check says so.
      this.#dating = following.catch(() => {})
      await following
    }
    if (key === 'TravelMode') {
      this.#pricing = this.#travelModeChanged(value)
      await this.#pricing
    }
    if (key === 'RelationType') await this.#relationChanged()
    if (key === 'ChildNameEducation') await this.#childChanged(value)
  }

  /** Settles once the chosen travel mode has its rate, and the child its balance for the claim date. */
  async settled() {
    await Promise.all([this.#pricing, this.#dating])
  }

  #answer(key: string, value: string) {
    const chosen = chosenOf(this.choicesOf(key), value)?.label
    const { values, notice } = this.#start.variant.answers?.[key]?.(this.form.values, chosen) ?? {}
    if (values) {
      const { claim } = this.#start
      const isTyped = ([name]: [string, unknown]) => claim.typed && name in claim.typed
      claim.typed = { ...claim.typed, ...Object.fromEntries(Object.entries(values).filter(isTyped)) }
      this.set(values)
    }
    if (notice) tell(notice.message, notice.title)
  }

  /** The user has left an amount or a quantity. */
  leave({ key, kind }: ClaimField) {
    const typed = this.form.values[key]
    const value = kind === 'quantity' ? (amount(typed)?.toString() ?? typed) : this.#leftAmount(key)
    this.set({ [key]: value ?? '' })
  }

  #leftAmount(key: string) {
    return normalised(this.form.values[key], { isWhole: this.#start.variant.wholeRupees.includes(key) })
  }

  /** What a date brings is a help: the voucher can be added without it, and what is entered meanwhile stays. */
  async #dateChanged(date: string) {
    // What the day before has brought, such as its punches, goes with it. What the user has changed stays.
    const outdated = Object.entries(this.#ofDay).filter(([key, value]) => this.form.values[key] === value)
    this.#ofDay = {}
    if (outdated.length) this.set(Object.fromEntries(outdated.map(([key]) => [key, ''])))
    const before = this.form.values
    const values = await this.#start.variant.forDate?.(this.#question, date).catch(() => undefined)
    if (!values || date !== this.form.values.ClaimDate) return
    const isUntouched = (key: string) => this.form.values[key] === before[key]
    this.#ofDay = Object.fromEntries(Object.entries(values).filter(([key]) => isUntouched(key)))
    this.set(this.#ofDay)
  }

  async #travelModeChanged(TravelModeID: string) {
    const isWorkedOut = this.#isPaidByDistance
    this.#hasFuelRate = false
    this.set({ TravelClass: '', FuelRate: TravelModeID && '0' })
    if (isWorkedOut) {
      // What was worked out belongs to the mode before, and what was typed to whoever typed it.
      const { BillAmount = '', ClaimAmount = '' } = this.#typedAmounts
      this.set({ BillAmount })
      this.set({ ClaimAmount })
    }
    this.lists.loadClasses()
    if (!TravelModeID) return
    const isCurrent = () => TravelModeID === this.form.values.TravelMode
    const CombinationID = await this.lists.travelRules()
    const rate = await GetFuelRate({ ...this.#question, TravelModeID, CombinationID }).catch(error => {
      // Without its rate the mode can't be priced.
      if (isCurrent()) this.enter('TravelMode', '')
      throw error
    })
    if (!rate || !isCurrent()) return
    this.#hasFuelRate = rate.IsFuelRate
    this.#takeRate(rate.FuelRate?.gt(0) ? rate.FuelRate.toString() : '0')
  }

  #takeRate(FuelRate: string) {
    const [BillAmount, ClaimAmount] = ['BillAmount', 'ClaimAmount'].map(key => this.#leftAmount(key))
    const typedBill = this.#isBillTyped ? amount(BillAmount) : undefined
    this.set({ FuelRate })
    if (!this.#isPaidByDistance) return
    if (this.#isBillTyped) this.#typedAmounts = { BillAmount, ClaimAmount }
    this.#isBillTyped = false
    const total = distanceAmount(this.form.values)
    if (total && typedBill?.gt(total))
      tell('Claim amount cannot be greater than summation of per unit rate defined.')
  }

  get #relation() {
    return { ...this.#question, Year: this.#start.claim.year, FamilyRelationID: this.valueOf('RelationType') }
  }

  async #relationChanged() {
    if (!isShown(this.fields, 'ChildNameEducation')) return
    this.#clearChild()
    await this.#listChildren()
  }

  /** A child is claimed once: a new voucher isn't offered the others' children. */
  async #listChildren() {
    const relation = this.#relation
    if (!isShown(this.fields, 'ChildNameEducation')) return
    this.lists.set({ ChildNameEducation: undefined })
    if (!relation.FamilyRelationID) return
    const children = await childChoices(relation, this.others)
    if (relation.FamilyRelationID !== this.#relation.FamilyRelationID) return
    this.#children = children.filter(({ isDisabled }) => this.#start.stored || !isDisabled)
    this.lists.set({ ChildNameEducation: this.#children })
  }

  get #childBalance() {
    const { ChildNameEducation: name, eduEligibility } = this.form.values
    if (!name || !eduEligibility) return ''
    return t('The balance for {name} is {amount}.', { name, amount: claimMoney(eduEligibility) })
  }

  get #isBeyondChild() {
    const { ClaimAmount, eduEligibility } = this.values
    return !!eduEligibility && !!amount(ClaimAmount)?.gt(eduEligibility)
  }

  /** The bill still has the balance that the choice of a child has filled in. */
  get isBillProposed() {
    const { BillAmount, eduEligibility } = this.form.values
    return !!eduEligibility && BillAmount === eduEligibility && !this.#isBillTyped
  }

  /** About the amounts that the choice of a child fills in. */
  childNote(key: string) {
    if (!this.form.values.eduEligibility || this.form.bind(key).error) return ''
    if (key === 'ClaimAmount') return this.#childBalance
    return key === 'BillAmount' && this.isBillProposed ? t('Please enter what the bill says.') : ''
  }

  #clearChild() {
    this.#propose('')
    this.form.set(noChild)
    this.lists.set(schoolingLists())
  }

  /** The child stands while its balance is asked for, and goes where there is none. */
  async #childChanged(name: string) {
    this.#clearChild()
    if (!this.#children.some(({ value }) => value === name)) return
    if (this.#start.variant.childNeedsDate && !isDay(this.form.values.ClaimDate)) return askForBillDate()
    this.form.set({ ChildNameEducation: name })
    await this.#readChild()
  }

  /** A child's balance is that of the claim date. */
  async #readChild(asked?: Asked) {
    const { ChildNameEducation: name, ClaimDate } = this.form.values
    const child = this.#children.find(({ value }) => value === name)
    if (!child) return
    const isCurrent = () =>
      name === this.form.values.ChildNameEducation && ClaimDate === this.form.values.ClaimDate
    const found = await readChild(this.#relation, child, ClaimDate, asked).catch(error => {
      if (isCurrent()) this.#clearChild()
      throw error
    })
    if (!isCurrent()) return
    if (!found) return this.#clearChild()
    this.lists.set(found.lists)
    this.form.set(found.values)
    this.#propose(found.balance)
  }

  /**
   * The claim is for the child's balance, and so is its bill, as long as nobody has typed another amount: a claim amount
   * beside which no balance is kept was typed.
   */
  #propose(ChildBalance: string) {
    const { ChildBalance: before, BillAmount, ClaimAmount } = this.form.values
    if (ClaimAmount && !before) return
    const isBillTyped = !!BillAmount && BillAmount !== before
    this.set({
      ChildBalance,
      BillAmount: isBillTyped ? BillAmount : ChildBalance,
      ClaimAmount: ChildBalance,
    })
  }
}
