import { formatDate, readDate } from '#base/dates'
import { type Day, today, writeDay } from '#base/days'
import { type AnyView, t } from '#frame/view'
import type { Choice } from '#ui/choices'
import { daySpan } from '#ui/dayName'
import type { Form } from '#ui/form'
import { amount, sum } from '#ui/money'
import { chosenOf } from '../../core/fieldControls'
import { type ClaimField, isShown } from '../../core/fields'
import { claimMoney, decimals } from '../../core/money'
import type { Voucher } from '../../core/vouchers'
import { firstOfClaimMonth } from '../../core/year'
import { distanceAmount } from '../../form/rules'
import { VoucherDraft } from '../../form/voucherDraft'
import { bankDraft } from '../draft'
import { nameKeyOf, voucherInWords } from '../fields'
import { claimWithinLimit, leastOf, limitOf } from '../limit'
import { costFields, costKeyOf, excludedAmount, pricedAmounts, typedAmountRules } from './amounts'
import { validatesInputes } from './checks'
import { billCycle, billMonths } from './dates'
import { type Entering, EntryLookups } from './entryLookups'

/** A voucher that is changed keeps its cost and its child. */
const keptByChange = [
  'BillAmount',
  'TotalSpecsCost',
  'GSTINOFCOMP',
  'NameOfItem',
  'Remarks',
  'RelationType',
  'ChildNameEducation',
]

const emptied = (keys: string[]): Voucher => Object.fromEntries(keys.map(key => [key, '']))

/** A voucher of the claim-code form while it is entered: its values, its choices and its locks. */
export class CodeDraft {
  readonly entering: Entering
  readonly fields: ClaimField[]
  readonly draft: VoucherDraft
  readonly lookups: EntryLookups
  /** The voucher that is being changed, while it keeps its sub-type. */
  readonly #own?: Voucher
  #kept: string[]

  /** `form` is that of the view, and `before` the draft whose place this one takes. */
  constructor(
    host: AnyView,
    entering: Entering,
    configured: ClaimField[],
    { form, before }: { form: Form<Voucher>; before?: CodeDraft },
  ) {
    const { codeClaim, subType, stored } = entering
    const { claim, rules, setUp } = codeClaim
    const lists: Record<string, unknown[] | undefined> = {
      ServiceName: setUp.services,
      NameOfItem: setUp.products,
      GSTINOFCOMP: setUp.companyGstins,
      ForeignCountry: setUp.countries,
    }
    // What a missing list keeps from being chosen is not asked for.
    const fields = configured.map(field =>
      lists[field.key]?.length === 0 ? { ...field, isMandatory: false } : field,
    )
    this.entering = entering
    this.fields = fields
    const own = stored?.ClaimSubTypeID === subType.claimSubTypeId ? stored : undefined
    this.#own = own
    this.#kept = own ? keptByChange : []
    before?.lookups.end()
    this.lookups = new EntryLookups(host, entering, () => this.draft.values)
    this.draft = new VoucherDraft(host, {
      place: { form, before: before?.draft },
      claim,
      fields,
      stored: own,
      subTypeId: subType.claimSubTypeId,
      period: () => codeClaim.boundsFor(stored),
      locked: () => this.locked,
      variant: {
        ...bankDraft,
        rules: rules.isPriced ? [] : typedAmountRules(this.limitFor),
        given: values => this.#given(values),
        checks: [
          claimWithinLimit(this.limitFor, this.isLimitOfDay),
          ...validatesInputes(rules, claim.vouchers[0] === stored),
        ],
        skipsTravelClass: rules.skipsTravelClass,
      },
    })
    const { values } = this.draft.form
    const isEmpty = (value = '0') => !value || value === '0'
    const unchosen = fields.filter(
      ({ key, kind }) => kind === 'list' && own?.[key] === '0' && isEmpty(values[key]),
    )
    const open = unchosen.map(({ key }) => key)
    this.draft.form.preset(emptied(open))
    this.release(open)
  }

  shows = (key: string) => isShown(this.fields, key)

  get others() {
    return this.entering.codeClaim.claim.vouchers.filter(voucher => voucher !== this.entering.stored)
  }

  /** What the other vouchers leave of the eligibility. */
  get cap() {
    return this.entering.codeClaim.eligibility.leftAfter(this.others, this.entering.subType)
  }

  #limits(ClaimDate?: Day) {
    const { codeClaim, subType } = this.entering
    return {
      ofYear: codeClaim.eligibility.limitAfter(this.others, subType),
      ofDay: this.lookups.dayLeft(ClaimDate, this.others),
    }
  }

  /** The most that can be claimed on it. Where the amounts follow from a cost, they keep to the eligibility by themselves. */
  limitFor = ({ ClaimDate }: Voucher) => {
    if (this.entering.codeClaim.rules.isPriced) return undefined
    const { ofYear, ofDay } = this.#limits(ClaimDate)
    const own = this.#own?.ClaimDate === ClaimDate ? this.#own : undefined
    return limitOf(leastOf(ofYear, ofDay), own)
  }

  /** On another day more could be claimed. */
  isLimitOfDay = ({ ClaimDate }: Voucher) => {
    const { ofYear, ofDay } = this.#limits(ClaimDate)
    return !!ofDay && !ofYear?.lte(ofDay)
  }

  monthOf({ BillMonth }: Voucher): Day | undefined {
    return Number(BillMonth)
      ? firstOfClaimMonth(Number(BillMonth), this.entering.codeClaim.claim.year)
      : undefined
  }

  #serviceName(id?: string) {
    return chosenOf(this.entering.codeClaim.setUp.services, id)?.label
  }

  /** While its cost and its date stay, a changed voucher keeps its amounts: the eligibility may be another one now. */
  #priced(values: Voucher): Voucher {
    const { codeClaim } = this.entering
    const stored = this.#own
    const rates = codeClaim.setUp.subModuleData
    const priced = pricedAmounts(values, { shows: this.shows, rates, cap: this.cap })
    const costAndDate = [costKeyOf(this.shows), 'ClaimDate']
    if (!stored || costAndDate.some(key => values[key] !== stored[key])) return priced
    return Object.fromEntries(Object.entries(priced).map(([key, value]) => [key, stored[key] ?? value]))
  }

  #cycleOf(month: Day) {
    const { billCycleStartdate: startDay, billCycleEnddate: endDay } =
      this.entering.codeClaim.setUp.subModuleData
    return startDay && endDay ? billCycle(month, startDay, endDay) : undefined
  }

  /** A month's bill may end in the next one: who chooses it by the day of the bill would be a month late. */
  #monthName(month: Day) {
    const name = formatDate(readDate(month), { month: 'short', year: 'numeric' })
    const cycle = this.#cycleOf(month)
    return cycle ? `${name} (${daySpan(cycle.FromDate, cycle.ToDate)})` : name
  }

  /** Nobody can lower a claim that follows from a distance: it ends at the limit by itself. */
  #paidByDistance(values: Voucher): Voucher {
    const total = distanceAmount(values)
    if (!total?.gt(0) || !amount(values.BillAmount)?.eq(total)) return {}
    const limit = this.limitFor(values)
    return limit && total.gt(limit) ? { ClaimAmount: limit.toFixed(decimals()) } : {}
  }

  #given(values: Voucher): Voucher {
    const { claim, rules, setUp } = this.entering.codeClaim
    const { hsnsacCode } = setUp.subModuleData
    // All vouchers of a claim are for one service.
    const fixedService = this.others[0]?.ServiceName
    const service = this.#serviceName(fixedService ?? values.ServiceName)
    const month = this.monthOf(values)
    const credited = claim.id ? undefined : this.lookups.enquiryVal
    return {
      ...(fixedService && { ServiceName: fixedService }),
      ...(service && hsnsacCode && { HSNCode: hsnsacCode.split('/')[service === 'Mobile' ? 0 : 1] }),
      ...(rules.isPriced ? this.#priced(values) : this.#paidByDistance(values)),
      ...(month && this.#cycleOf(month)),
      ...(credited && { ExcessAmount: credited.toFixed(decimals()) }),
    }
  }

  #listed(key: string): Choice[] | undefined {
    const { claim, setUp, period } = this.entering.codeClaim
    if (key === 'ServiceName') return setUp.services
    if (key === 'ForeignCountry') return setUp.countries
    // The chosen one shows its number alone.
    if (key === 'GSTINOFCOMP')
      return setUp.companyGstins.map(({ value, label }) => ({
        value,
        label: value === this.draft.values[key] ? value : label || value,
      }))
    if (key === 'BillMonth')
      return billMonths(claim.year, period.value)
        .filter(month => (this.#cycleOf(month)?.ToDate ?? month) <= today())
        .map(month => ({ value: writeDay(month, 'MM'), label: this.#monthName(month) }))
    if (key !== 'NameOfItem') return this.draft.choicesOf(key)
    const service = this.#serviceName(this.draft.values.ServiceName)
    // Without the services nobody can choose one.
    const fits = (category: string) => !setUp.services.length || category === service
    return setUp.products
      .filter(({ Priority, ItemCategory }) => Priority === 1 && fits(ItemCategory))
      .map(({ AccessoriesId, NameOfItem }) => ({ value: AccessoriesId, label: NameOfItem }))
  }

  /** A stored choice that is no longer listed stays what it was. */
  choicesOf = (key: string) => {
    const choices = this.#listed(key)
    const value = this.draft.valueOf(key)
    if (!value || chosenOf(choices, value)) return choices
    return [...(choices ?? []), { value, label: voucherInWords(this.entering.stored ?? {})[key] || value }]
  }

  get locked() {
    const { values } = this.draft
    const { rules, setUp } = this.entering.codeClaim
    const hasServices = setUp.services.length > 0
    const hasNoDevice = rules.restores === 'byService' && hasServices && !this.lookups.lostDevice
    return [
      ...this.draft.locked,
      ...this.#kept,
      ...excludedAmount(values, this.shows),
      ...(hasNoDevice ? ['ClaimDate'] : []),
      ...Object.keys(this.#waiting),
    ]
  }

  /** The fields that open with the choice of another one, each with the key of that. */
  get #waiting(): Record<string, string> {
    const { values } = this.draft
    const { services } = this.entering.codeClaim.setUp
    const isAwaited = (key: string) => this.shows(key) && !values[key]
    return {
      ...(isAwaited('ServiceName') &&
        services.length && { Remarks: 'ServiceName', NameOfItem: 'ServiceName', ClaimDate: 'ServiceName' }),
      ...(isAwaited('BillMonth') && { ChildNameEducation: 'BillMonth' }),
    }
  }

  /** The label of the field for whose choice this one waits. */
  waitsFor(key: string) {
    return this.fields.find(field => field.key === this.#waiting[key])?.label
  }

  /** The cost and the remarks that a changed voucher keeps can only be entered anew. */
  keeps(key: string) {
    return [costKeyOf(this.shows), 'Remarks'].includes(key) && this.#kept.includes(key)
  }

  /** Who pays what, where the eligibility doesn't cover the whole cost. The GST comes on top of it. */
  shares(key: string) {
    if (!this.entering.codeClaim.rules.isPriced || key !== costKeyOf(this.shows)) return ''
    const { AppliedAmount, TotalGSTonAppliedAmt, PayableAmount, ClaimAmount } = this.draft.values
    const own = sum([AppliedAmount, TotalGSTonAppliedAmt]).minus(sum([ClaimAmount]))
    if (!own.gt(0)) return ''
    const shares = { claim: claimMoney(ClaimAmount), own: claimMoney(own) }
    return amount(ClaimAmount)?.eq(sum([PayableAmount]))
      ? t('The bank pays {claim}, you pay {own}.', shares)
      : t('With GST, the bank pays {claim}, you pay {own}.', shares)
  }

  /** Lets the user change what a changed voucher would keep. */
  release(keys: string[]) {
    this.#kept = this.#kept.filter(key => !keys.includes(key))
  }

  /** What is emptied here doesn't come back with another sub-type either. */
  clear(keys: string[]) {
    const { claim } = this.entering.codeClaim
    claim.typed &&= { ...claim.typed, ...emptied(keys) }
    this.draft.form.set(emptied(keys))
  }

  clearCostFields() {
    this.release(costFields)
    this.clear(costFields)
  }

  /** The voucher as it would be added now, with the names of its choices. */
  get voucher(): Voucher {
    const { voucher, values } = this.draft
    const { stored } = this.entering
    const { lostDevice: lost, isVendorGstVerified } = this.lookups
    const lists = this.fields.filter(({ kind }) => kind === 'list')
    const names = lists.map(({ key }) => [nameKeyOf(key), chosenOf(this.choicesOf(key), voucher[key])?.label])
    return {
      ...voucher,
      ...Object.fromEntries(names),
      ClaimSubDesc: this.entering.subType.claimSubDesc,
      ...(!this.shows('ClaimDate') && this.monthOf(values) && { ClaimDate: this.monthOf(values) }),
      ...(this.shows('GSTINOfVendor') && { IsVendorGstVerified: String(!!isVendorGstVerified) }),
      ...(lost && {
        LostRequestNo: lost.requestNo,
        LostPurchaseDate: lost.purchaseDate,
        LostAmount: lost.amount?.toFixed(decimals()),
      }),
      ...(stored?.blobPath && stored.FilePath === voucher.FilePath && { blobPath: stored.blobPath }),
    }
  }
}
