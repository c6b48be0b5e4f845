/*
 * Holds what the vouchers of one claim share: the rules of its code, the refusals, the
 * eligibility, the disclaimers and the period in which it may be dated. The constructor wires
 * these together, and `open` starts the first refusal check. Loading the period may bring up the
 * winter questions, which wait for that check, and their answer moves the earliest day that
 * `boundsFor` gives out. `passOn` works on the vouchers after a deletion, and `end` silences the
 * object once another type is chosen.
 */
import { type Day, today } from '#base/days'
import { showSecondPopup } from '#frame/popups'
import type { AnyView } from '#frame/view'
import { sum } from '#ui/money'
import { Fetched } from '#ui/states'
import type { ClaimInHand } from '../../core/claimInHand'
import { isShown, withoutTaxes } from '../../core/fields'
import { askOnce } from '../../core/remembered'
import type { Voucher } from '../../core/vouchers'
import { saysYes } from '../answer'
import { disclaimerSet } from '../disclaimers'
import { fieldConfiguration, GetEnableDateByClaimType } from '../fields.server'
import type { ClaimSetUp } from '../setUp.server'
import { pricedAmounts } from './amounts'
import { type CodeRules, codeRules, wholeForm } from './claimCodes'
import { claimDateBounds, isWithin, nextWinterPurchase } from './dates'
import { BankEligibility, isCounted, takenOfEligibility } from './eligibility'
import { getUpdatWinterAllowanceLastPurchaseDate } from './lookups.server'
import { Refusals } from './refusals'

/** A claim with its code's rules, and with what the servers say of it: all that its vouchers have in common. */
export class CodeClaim {
  readonly claim: ClaimInHand
  readonly setUp: ClaimSetUp
  readonly rules: CodeRules
  readonly refusals: Refusals
  readonly eligibility: BankEligibility
  readonly disclaimers
  readonly period
  /** Adds the voucher that is being entered. True once nothing waits to be added. */
  finishEntry?: () => Promise<boolean>
  readonly #host: AnyView
  #hasAsked = false
  #hasEnded = false
  #opened?: Promise<unknown>
  /**
   * Set by the answer about the last winter purchase, and read by `boundsFor` as the earliest day.
   * It stays undefined until that answer comes.
   */
  #selectedDateforWinterAllowance?: Day

  constructor(host: AnyView, claim: ClaimInHand, setUp: ClaimSetUp) {
    const { typeId, year, type } = claim
    this.#host = host
    this.claim = claim
    this.setUp = setUp
    this.rules = codeRules(type?.claimCode)
    this.refusals = new Refusals(host, {
      typeId,
      rules: this.rules,
      hasSavedClaims: setUp.subModuleData.savedTransctnCnt > 0,
    })
    this.eligibility = new BankEligibility(host, claim, this.rules)
    const disclaimers = disclaimerSet(setUp.disclaimers, this.rules.hasQuestion)
    const { question } = disclaimers
    // Worked out once, from the vouchers that the claim has at construction. Vouchers added later
    // don't change it.
    this.disclaimers = { ...disclaimers, isAnswered: !!question && saysYes(claim.vouchers, question) }
    this.period = new Fetched(host, async () => {
      const period = await GetEnableDateByClaimType(typeId, year)
      const { winterPromptStartDate: first, winterPromptEndDate: last } = period ?? {}
      // Not awaited, so that the period is there while the popups are still open.
      if (this.rules.isWinter && first && last && isWithin(today(), first, last)) this.#askAboutWinter()
      return period
    })
  }

  /** The check that the form starts with. */
  open() {
    const checking = this.refusals.check()
    // The caller gets the failure of the check, but `#opened` swallows it: the winter question
    // must still come after a check that failed.
    this.#opened = checking.catch(() => {})
    return checking
  }

  /** Another type has been chosen: nothing more is said of this one. */
  end() {
    // `#hasAsked` keeps a winter question from starting, and `#hasEnded` stops one that already
    // waits for `#opened`. Neither does the work of the other.
    this.#hasAsked = true
    this.#hasEnded = true
    this.refusals.lift()
  }

  /** The fields of a sub-type's vouchers. */
  fieldsOf(ClaimSubTypeID: string) {
    const { typeId: ClaimTypeID, year, type } = this.claim
    const question = { ClaimTypeID, ClaimSubTypeID }
    return askOnce(this.claim, ['fields', question], async () =>
      withoutTaxes(await fieldConfiguration(question, year, type?.subModuleCode)),
    )
  }

  /** What a deleted voucher had taken of the eligibility goes to those that had been cut short by it. */
  async passOn(deleted: Voucher) {
    const { claim, eligibility, rules, setUp } = this
    // The deleted voucher must be out of `claim.vouchers` by now, or it would still count among
    // the others below.
    let freed = takenOfEligibility(deleted)
    for (const voucher of rules.isPriced ? claim.vouchers : []) {
      const { ClaimSubTypeID = '' } = voucher
      const subType = setUp.subTypes.find(({ claimSubTypeId }) => claimSubTypeId === ClaimSubTypeID)
      if (!subType || !isCounted(deleted, subType)) continue
      const fields = await this.fieldsOf(ClaimSubTypeID)
      const own = takenOfEligibility(voucher)
      const others = claim.vouchers.filter(one => one !== voucher)
      const left = eligibility.leftAfter(others, subType)
      // A voucher may grow by what was freed, but not beyond what the others leave. With 300
      // freed, one that took 200 gets a cap of 500. If its PayableAmount then comes to 450, it has
      // used 250 and the next voucher finds 50.
      const cap = own.plus(freed)
      const priced = pricedAmounts(voucher, {
        shows: key => isShown(fields, key),
        rates: setUp.subModuleData,
        cap: left?.lt(cap) ? left : cap,
      })
      const more = sum([priced.PayableAmount]).minus(own)
      if (!more.gt(0)) continue
      freed = freed.minus(more)
      // Amounts that the voucher didn't have before are not added to it.
      const changed = Object.fromEntries(Object.entries(priced).filter(([key]) => key in voucher))
      // A new array and a new object take the place of the old ones. The loop goes on over the old
      // array, whose later vouchers are still found here by identity.
      claim.vouchers = claim.vouchers.map(one => (one === voucher ? { ...one, ...changed } : one))
    }
  }

  /** The days that a new voucher may bear, or one that is being changed. */
  boundsFor(stored?: Voucher) {
    // For a device the date of the first voucher counts. `stored` has to be the very object from
    // the claim, as `isEdited` compares by identity.
    const [first] = this.claim.vouchers
    return claimDateBounds({
      period: this.period.value,
      earliest: this.#selectedDateforWinterAllowance,
      device:
        this.rules.isDevice && first ? { date: first.ClaimDate, isEdited: first === stored } : undefined,
    })
  }

  /** Once for a claim, and not where it is refused anyway. */
  async #askAboutWinter() {
    if (this.#hasAsked) return
    // Set before the first wait, so that a period loaded again meanwhile doesn't ask a second
    // time.
    this.#hasAsked = true
    await this.#opened
    if (this.refusals.current || this.#hasEnded) return
    const [earlier] = this.setUp.earlierClaims
    if (earlier) await showSecondPopup('previousAppliedCheckClaim', earlier, this.#host.signal)
    await this.#askForPurchase()
  }

  /**
   * A field and not a method, because a refusal hands it on as `answerAgain` and it must keep its
   * `this`.
   */
  #askForPurchase = async () => {
    const [earlier] = this.setUp.earlierClaims
    const answer = await showSecondPopup('previousApplycheckPopup', { earlier }, this.#host.signal)
    if (answer) await this.#onPreviouscheckselection(answer.selectedDate)
  }

  async #onPreviouscheckselection(purchase: Day) {
    // Set before the server replies, so it also stands after a refusal, until another answer
    // replaces it.
    this.#selectedDateforWinterAllowance = nextWinterPurchase(purchase)
    const reply = await getUpdatWinterAllowanceLastPurchaseDate(this.claim.typeId, purchase)
    if (reply && !reply.IsAllowed)
      return this.refusals.refuse(
        { message: reply.Msg, hides: wholeForm, answerAgain: this.#askForPurchase },
        { isLasting: true },
      )
    // Lifts the refusal of an earlier answer. One without `answerAgain` has another cause and
    // stays.
    if (this.refusals.current?.answerAgain) this.refusals.lift({ isLasting: true })
    await this.period.load()
  }
}
