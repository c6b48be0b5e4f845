/*
 * Draws the form of one voucher and puts the result into the claim. The fields are fetched for the
 * claim's type and sub-type, and `begin` makes a `VoucherDraft` of them. Rendering reads values,
 * choices and locks from that draft, and input goes back to it through `enter`. The claim period,
 * the approvers and the day's balance load separately and fill in limits and notes as they arrive.
 * On submit `draftApplyClaim` waits for pending loads, has a doubtful bill amount confirmed, and
 * sends through `put`, which checks the day's limit and replaces `claim.vouchers`.
 */
import { financialYear, isDay } from '#base/days'
import { oneAtATime } from '#base/oneAtATime'
import { textMessages } from '#base/texts'
import { sessionVars } from '#base/vars'
import { loading } from '#frame/loader'
import { alert, confirm } from '#frame/popups'
import { html, nothing, t, View } from '#frame/view'
import { Attachments } from '#ui/attachments'
import { daySpan, dayText } from '#ui/dayName'
import { noteText } from '#ui/field'
import { Following } from '#ui/following'
import { submitting } from '#ui/form'
import { amount, type Money, sum } from '#ui/money'
import { emptyState, Fetched, failedLine } from '#ui/states'
import { downloadBill, uploadBill } from '../core/bills'
import type { ClaimInHand } from '../core/claimInHand'
import { fieldControl, fieldRows } from '../core/fieldControls'
import { type ClaimField, isShown } from '../core/fields'
import { claimMoney } from '../core/money'
import type { SubType } from '../core/types.server'
import { mergedInto, type Voucher } from '../core/vouchers'
import { approverCard, approversOf } from './approvers'
import { dayBalance, leftFor, ofSameDay, withExcesses } from './dailyLimit'
import { fieldsOf } from './fieldChoices'
import { billWithTaxes, excessOf, isYetToCome, notClaimed } from './rules'
import type { FormVariant } from './variants'
import { formOf, VoucherDraft } from './voucherDraft'

interface Options {
  claim: ClaimInHand
  variant: FormVariant
  subType: SubType
  /** The voucher that is being changed. */
  stored?: Voucher
  /** Of its values only those come along that the new sub-type has a field for. */
  isOtherSubType: boolean
  /** Told whether there is something to fill in. */
  onOpen: (isOpen: boolean) => void
  onDone: () => void
}

/** The days that a voucher's balance is for. */
const daysOf = (voucher: Voucher) =>
  voucher.FromDate && voucher.ToDate ? daySpan(voucher.FromDate, voucher.ToDate) : dayText(voucher.ClaimDate)

/** The fields of one voucher, as the form `voucherEntry`. Those that another sub-type has too stay where they are. */
export default class VoucherFields extends View<Options> {
  /**
   * One form serves all drafts: it asks for the current draft through a function, because `begin`
   * replaces the draft with each answer.
   */
  private form = formOf(this, () => this.draft)
  private draft?: VoucherDraft
  private subType?: SubType
  private bill?: Attachments<string>

  private period = new Fetched(this, () =>
    this.options.variant.getPeriod(this.question, this.options.claim.year),
  )

  private approvers = new Fetched(this, () =>
    approversOf(this.options.claim, this.options.variant, this.question.ClaimSubTypeID),
  )

  /**
   * `begin` runs on the answer and sets the draft, which `render` counts on when it shows the
   * fields with `this.draft!`.
   */
  private fields = new Fetched(
    this,
    () => fieldsOf(this.options.claim, this.options.variant, this.question),
    { isOnce: true, onAnswer: fields => this.begin(fields) },
  )

  private balance = new Following(
    this,
    () => {
      // These are the values the balance is followed by. The result is false, and there is nothing
      // to look up, where the variant has no `lookUp` or the claim date is not a day yet.
      const { ClaimDate = '', FromPlace, FromDate, ToDate, TravelMode } = this.draft?.voucher ?? {}
      const hasBalance = !!this.options.variant.dailyLimit?.lookUp && isDay(ClaimDate)
      return hasBalance && { ClaimDate, FromPlace, FromDate, ToDate, TravelMode }
    },
    () => {
      const { claim, variant, subType } = this.options
      return dayBalance(claim, subType, this.draft!.voucher, variant.dailyLimit?.lookUp)
    },
  )

  override willUpdate() {
    const { subType } = this.options
    // On the first pass `this.subType` is unset and nothing is reloaded. The comparison is by
    // object, so an equal sub-type from a newly loaded list counts as a change too.
    if (this.subType && this.subType !== subType) {
      this.fields.load()
      this.period.loadAnew()
      this.approvers.loadAnew()
    }
    this.subType = subType
  }

  override updated() {
    // False before the first draft, after a failed load and for a sub-type without fields; the
    // page's submit button depends on it.
    this.options.onOpen(!this.fields.error && !!this.draft?.fields.length)
  }

  private begin(fields: ClaimField[]) {
    const { claim, variant, subType, stored, isOtherSubType } = this.options
    // The draft before goes along with the shared form so that the new one can take over from it.
    // Under another sub-type the stored voucher is passed as `replaced` instead of `stored`.
    this.draft = new VoucherDraft(this, {
      place: { form: this.form, before: this.draft },
      claim,
      variant,
      subTypeId: subType.claimSubTypeId,
      fields,
      ...(isOtherSubType ? { replaced: stored } : { stored }),
      // A function, since the period may arrive after the fields do.
      period: () => this.period.value,
    })
    this.draft.takeOver()
    // Made once and kept for later drafts, so an attached bill stays through a change of sub-type
    // as long as the form still has its name.
    this.bill ??= this.newBill()
    const { FilePath: name = '' } = this.form.values
    // The list is set only when the names differ. An empty `FilePath` clears it.
    if (name !== (this.bill.data[0] ?? ''))
      this.bill.set(name ? [{ name, data: name, open: () => downloadBill(name, this.named) }] : [])
  }

  private get question() {
    return { ClaimTypeID: this.options.claim.typeId, ClaimSubTypeID: this.options.subType.claimSubTypeId }
  }

  private get named() {
    return this.options.claim.named(this.options.subType.claimSubTypeId)
  }

  private newBill() {
    const options = this.options.variant.bill
    // The type is written out because `onChange` refers to `bill` within its own initialiser. Only
    // the first attachment is entered as `FilePath`, and removing it enters an empty string.
    // `this.draft` is read at the time of the change, so the current draft gets it.
    const bill: Attachments<string> = new Attachments(this, file => uploadBill(file, options), {
      ...options,
      label: t('Attach the bill'),
      nameOf: name => name,
      onChange: () => this.draft!.enter('FilePath', bill.data[0] ?? ''),
    })
    return bill
  }

  /** Why the day's limit doesn't let the voucher in. */
  private beyondLimit({ voucher, others }: VoucherDraft, balance: Money | null | undefined) {
    const { claim, variant, subType } = this.options
    // Only the answer 'refused' blocks a voucher; with 'excess' it goes in and `excess` shows the
    // part above the limit.
    if (!balance || variant.dailyLimit?.beyond(claim.type, subType) !== 'refused') return
    const left = leftFor(voucher, others, balance, subType)
    // An amount equal to what is left passes: with 500 left, 500 is accepted and 501 gets the
    // message. A missing amount gets none.
    if (!amount(voucher.ClaimAmount)?.gt(left)) return
    return t('Claim amount cannot be greater than the balance of {balance} for {days}.', {
      balance: claimMoney(left),
      days: daysOf(voucher),
    })
  }

  private async isWithinLimit(draft: VoucherDraft) {
    const { claim, variant, subType } = this.options
    if (!variant.dailyLimit) return true
    // The balance is asked for again instead of taken from the one on show, which may be absent.
    // This also covers variants that have a daily limit but no `lookUp`.
    const message = this.beyondLimit(draft, await dayBalance(claim, subType, draft.voucher))
    if (message) alert({ title: t(textMessages.messageTitle.ohSnapTitle), message })
    return !message
  }

  /** True once the claim in hand has the voucher. */
  private async put(draft: VoucherDraft) {
    const { claim, variant, stored, isOtherSubType } = this.options
    // Merging is for an unchanged sub-type only. Under another one the draft's voucher takes the
    // stored one's place whole, so old values without a field don't linger.
    const isMerged = stored && !isOtherSubType && variant.keepsUnshown
    const voucher = isMerged ? mergedInto(stored, draft.voucher) : draft.voucher
    if (!(await this.isWithinLimit(draft))) return false
    // A changed voucher keeps its position, which matters to `excess`, as that counts the vouchers
    // before it. A new one goes to the end.
    const all = stored
      ? claim.vouchers.map(one => (one === stored ? voucher : one))
      : [...claim.vouchers, voucher]
    // The old and the new version both go along, since a changed date can put them on different
    // days.
    const settled = await withExcesses(claim, variant, all, stored ? [stored, voucher] : [voucher])
    // If the view's signal was aborted during the waits, the claim stays untouched. The list is
    // assigned in one go at the end, so a failure on the way leaves the old one in place too.
    if (this.signal.aborted) return false
    claim.vouchers = settled
    return true
  }

  /** The amount may lie out of sight, or be that of a single cost. */
  private async isBillMeant(draft: VoucherDraft) {
    const { form, isBillProposed } = draft
    const costs = this.costsBeyondBill(draft)
    // A form that fails its check also gives true: there is no point in asking about an amount
    // that can't be sent yet.
    if ((!isBillProposed && !costs) || !form.check()) return true
    const title = t('Is the bill for {amount}?', { amount: claimMoney(form.values.BillAmount) })
    const message = costs && t('The other amounts alone come to {sum}.', { sum: claimMoney(costs) })
    if (await confirm({ title, message, btnText: t('Yes') })) return true
    // On a "no" the user is taken to the bill amount, and false ends the submit.
    form.leadTo('BillAmount')
    return false
  }

  private draftApplyClaim = oneAtATime(async () => {
    // Leaving the field rounds its amount, and takes the keyboard away.
    if (document.activeElement instanceof HTMLInputElement) document.activeElement.blur()
    // `loading()` is called at once, and what it returns runs when the wait ends, even if that
    // fails. The draft is read only after this wait, because the answer replaces it through
    // `begin`.
    if (this.fields.isLoading) await this.fields.answered?.finally(loading())
    const { draft } = this
    await draft?.settled().finally(loading())
    if (!draft?.fields.length || this.fields.error || !(await this.isBillMeant(draft))) return
    await draft.form.send(() => this.put(draft))
    this.options.onDone()
  })

  /** The excess as it stands by the day's balance on show. */
  private excess({ voucher }: VoucherDraft) {
    const { claim, variant, subType, stored } = this.options
    const balance = this.balance.value
    if (!balance || variant.dailyLimit?.beyond(claim.type, subType) !== 'excess') return ''
    // Only vouchers before this one use up the limit. With A, B and C in the claim and B being
    // changed, just A is taken. For a new voucher `stored` is undefined, which makes `slice` take
    // them all.
    const earlier = claim.vouchers.slice(0, stored && claim.vouchers.indexOf(stored))
    return excessOf(voucher, ofSameDay(earlier, voucher), balance, variant.dailyLimit)
  }

  private shownValue(draft: VoucherDraft, { key, isEditable }: ClaimField) {
    if (key === 'ExcessAmount') return this.excess(draft)
    return draft.valueOf(key) || (key === 'TelephoneNo' && !isEditable ? t('N.A.') : '')
  }

  /** An amount to enter that changes nothing: neither the claim amount nor a total follows from it. */
  private isIdle(draft: VoucherDraft, { key, kind, isEditable }: ClaimField) {
    const { variant, subType } = this.options
    // A trial voucher with 1 in this field and a claim amount of 0. If the variant's
    // `claimedTotal` gives something for it, the field belongs to a total and is not idle.
    const alone = { ClaimSubTypeID: subType.claimSubTypeId, ClaimAmount: '0', [key]: '1' }
    const isMain = ['BillAmount', 'ClaimAmount', 'ExcessAmount'].includes(key)
    return (
      kind === 'amount' && isEditable && !isMain && !draft.isReckoned(key) && !variant.claimedTotal?.(alone)
    )
  }

  /** The costs of a bill that are entered one by one beside its amount. */
  private partsOfBill(draft: VoucherDraft) {
    return draft.fields.filter(field => !notClaimed.includes(field.key) && this.isIdle(draft, field))
  }

  private billNote(draft: VoucherDraft) {
    // Held back while the bill amount shows an error, so that the two don't compete.
    if (!this.partsOfBill(draft).length || draft.form.bind('BillAmount').error) return
    return t('The whole bill. The other amounts are part of it.')
  }

  /** What they come to where the bill's own amount can't hold them. */
  private costsBeyondBill(draft: VoucherDraft) {
    const { fields, values } = draft
    // What is worked out at a rate may be in another currency.
    const hasRate = fields.some(({ key }) => key.endsWith('Rate') && amount(values[key])?.gt(0))
    if (hasRate || !isShown(fields, 'BillAmount')) return
    const costs = sum(this.partsOfBill(draft).map(({ key }) => values[key]))
    // Costs of 300 and 250 against a bill of 500 give 550. Against a bill of 550 they fit, and the
    // result is undefined.
    return costs.gt(billWithTaxes(values, key => isShown(fields, key))) ? costs : undefined
  }

  /** What follows from the other amounts for the claim, which the user may have entered. */
  private claimNote(draft: VoucherDraft) {
    const idle = draft.fields.filter(field => this.isIdle(draft, field)).map(({ key }) => key)
    const bill = billWithTaxes(draft.values, key => isShown(draft.fields, key))
    const less = sum(idle.filter(key => notClaimed.includes(key)).map(key => draft.values[key]))
    // No note without a deduction, or when it is more than the bill. For a bill of 1000 with 200
    // not claimed, the note says "is 800" once the claim amount is 800, and "would be 800" until
    // then.
    if (!less.gt(0) || less.gt(bill)) return
    const sums = { bill: claimMoney(bill), less: claimMoney(less), sum: claimMoney(bill.minus(less)) }
    return amount(draft.values.ClaimAmount)?.eq(bill.minus(less))
      ? t('{bill} less {less} is {sum}', sums)
      : t('{bill} less {less} would be {sum}', sums)
  }

  private monthNote({ values }: VoucherDraft) {
    const month = Number(values.BillMonth)
    // An empty month becomes 0 and unreadable text NaN; both end here.
    if (!month || !isYetToCome(month, this.options.claim.year)) return
    const day = dayText(financialYear().first)
    return sessionVars.claims?.lastYearVisible
      ? t('Bills before {day} can only be claimed under “Last Year”, above the claim types.', { day })
      : t("Bills before {day} belong to last year's claims.", { day })
  }

  private noteFor(draft: VoucherDraft, key: string) {
    if (key === 'BillMonth') return this.monthNote(draft)
    // A note from the draft goes before the one worked out here, as it does for the claim amount
    // below.
    if (key === 'BillAmount') return draft.childNote(key) || this.billNote(draft)
    if (key === 'ExcessAmount' && amount(this.excess(draft))?.gt(0))
      return t("Above the day's limit. Your approver decides on it.")
    return key === 'ClaimAmount' ? draft.childNote(key) || this.claimNote(draft) : undefined
  }

  private control(draft: VoucherDraft, field: ClaimField) {
    const { key, kind } = field
    if (kind === 'file')
      return html`${this.bill?.show(draft.form.bind(key))}
        ${noteText(this.bill?.list.length ? t('For another bill, add another voucher.') : undefined)}`
    // A failed load of the lists is reported once, in place of the first field that lacks its
    // list.
    if (key === draft.lists.firstMissing) return failedLine(draft.lists, t('Some lists did not load'))
    const { searched, typing } = this.options.variant
    // Only the claim date is bounded by the period. Until that has loaded, `min` and `max` are
    // undefined.
    const period = key === 'ClaimDate' ? this.period.value : undefined
    const bound = draft.form.bind(key)
    // The form's own error goes before the limit message, which rests on the balance on show;
    // `isWithinLimit` decides on submit. The excess is always locked because it is worked out and
    // not entered. Leaving a field matters to the draft only for amounts and quantities.
    return fieldControl(field, {
      ...bound,
      error: bound.error || (key === 'ClaimAmount' ? this.beyondLimit(draft, this.balance.value) : undefined),
      value: this.shownValue(draft, field),
      choices: draft.choicesOf(key),
      isSearched: searched?.includes(key),
      typing: typing?.[key],
      isLocked: key === 'ExcessAmount' || draft.locked.includes(key),
      min: period?.startdate,
      max: period?.enddate,
      note: this.noteFor(draft, key),
      onInput: value => draft.enter(key, value),
      onLeave: kind === 'amount' || kind === 'quantity' ? () => draft.leave(field) : undefined,
    })
  }

  private claimedTotal({ voucher }: VoucherDraft) {
    const total = this.options.variant.claimedTotal?.(voucher)
    return total
      ? html`<p class="box justify-content-between" role="status">${t('Claimed total')} <b>${claimMoney(total)}</b></p>`
      : nothing
  }

  private dayBalance({ voucher, others }: VoucherDraft) {
    const balance = this.balance.value
    // Reached both when the load failed and when there is no balance to show, so `failedLine` has
    // to tell these apart.
    if (!balance) return failedLine(this.balance, t("The day's balance did not load"))
    return html`<p class="box justify-content-between" role="status">
      ${t('Balance for {days}', { days: daysOf(voucher) })} <b>${claimMoney(leftFor(voucher, others, balance, this.options.subType))}</b>
    </p>`
  }

  private showFields(draft: VoucherDraft) {
    if (!draft.fields.length)
      return emptyState({ title: t('Nothing can be claimed under this sub category') })
    return html`
      ${fieldRows(draft.fields, field => this.control(draft, field))}
      ${failedLine(this.period, t('The claim period did not load'))}
      ${this.claimedTotal(draft)} ${this.dayBalance(draft)}`
  }

  override render() {
    // The form has no button of its own; the page submits it by its id. The approver card waits
    // for the first draft, even if the approvers were there sooner.
    return html`
      <form class="form claim-fields" id="voucherEntry" novalidate @submit=${submitting(this.draftApplyClaim)}>
        ${this.fields.show(() => this.showFields(this.draft!))}
      </form>
      ${this.draft ? approverCard(this.approvers, this.options.variant) : nothing}`
  }
}
