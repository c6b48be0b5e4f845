/*
 * Asks the servers about the voucher that is being entered and holds their answers for the form.
 * Each lookup has a question that is worked out from the current values, and a falsy question asks
 * nothing. The lookups form a chain in one place: the lost device's reference number is the
 * question of the insurance enquiry. Before a voucher is stored, areAnswered has to be awaited;
 * the values read without it may still be on their way. The claim's shared refusals are changed
 * here too, when the lost device's answer comes.
 */
import { type Day, isDay } from '#base/days'
import { type AnyView, html, nothing, t } from '#frame/view'
import { dayName } from '#ui/dayName'
import { facts } from '#ui/facts'
import { Following } from '#ui/following'
import { failedLine } from '#ui/states'
import { getDailyEligibility } from '../../core/eligibility.server'
import { claimMoney } from '../../core/money'
import type { Voucher } from '../../core/vouchers'
import { leftFor } from '../../form/dailyLimit'
import { verifyGst } from '../checks.server'
import type { BankSubType } from '../setUp.server'
import type { CodeClaim } from './codeClaim'
import { FetchInsuranceEnquiry, getRestorationDetail, type LostDevice } from './lookups.server'
import { isGstin } from './typing'

export interface Entering {
  codeClaim: CodeClaim
  subType: BankSubType
  /** The voucher that is being changed. */
  stored?: Voucher
}

/** What the servers say to the values of the voucher that is being entered. */
export class EntryLookups {
  readonly #entering: Entering
  readonly #values: () => Voucher
  readonly #gst
  readonly #lost
  readonly #enquiry
  readonly #dayBalance
  #hasEnded = false

  constructor(host: AnyView, entering: Entering, values: () => Voucher) {
    this.#entering = entering
    this.#values = values
    this.#gst = new Following(
      host,
      () => !this.#hasEnded && this.#newGstin,
      gstin => verifyGst(gstin),
    )
    this.#lost = new Following(
      host,
      () => !this.#hasEnded && this.#restoration,
      (question, signal) => this.#findLost(question, signal),
    )
    this.#enquiry = new Following(host, () => this.lostDevice?.refNumber, FetchInsuranceEnquiry)
    this.#dayBalance = new Following(
      host,
      () => !this.#hasEnded && this.#day,
      question =>
        getDailyEligibility(question, { isShared: entering.subType.eligibilityDeduct, lookUp: { none: '' } }),
    )
  }

  /** Another draft has taken over: nothing more is asked for this one, and no late answer counts. */
  end() {
    // Three questions test this flag themselves. The enquiry doesn't, as its question hangs on the
    // lost device's answer.
    this.#hasEnded = true
  }

  /**
   * Gives the GSTIN where it has the right form and differs from the stored voucher's, otherwise
   * false. An unchanged number is thus not asked for again.
   */
  get #newGstin() {
    const { GSTINOfVendor } = this.#values()
    return isGstin(GSTINOfVendor) && GSTINOfVendor !== this.#entering.stored?.GSTINOfVendor && GSTINOfVendor
  }

  /** Nothing until a GSTIN of the right form has its answer. */
  get isVendorGstVerified() {
    if (!isGstin(this.#values().GSTINOfVendor)) return undefined
    // The stored answer is text, so it is compared: 'false' would itself count as true.
    return this.#newGstin ? this.#gst.value : this.#entering.stored?.IsVendorGstVerified === 'true'
  }

  get #restoration() {
    const {
      codeClaim: { claim, rules },
      subType,
    } = this.#entering
    // In a draft the first voucher's sub-type goes before the chosen one, which counts where there
    // is no first voucher yet.
    const draftSubType = claim.status === 'Draft' && claim.vouchers[0]?.ClaimSubTypeID
    const ids = { claimTypeID: claim.typeId, claimSubTypeID: draftSubType || subType.claimSubTypeId }
    if (rules.restores !== 'byService') return rules.restores && ids
    const ServiceName = Number(this.#values().ServiceName)
    // An empty service becomes 0 and a missing one NaN. Neither is above 0, so nothing is asked
    // until a service is chosen.
    return ServiceName > 0 && { ServiceName, ...ids }
  }

  async #findLost(question: Parameters<typeof getRestorationDetail>[0], signal: AbortSignal) {
    const { refusals } = this.#entering.codeClaim
    const lost = await getRestorationDetail(question)
    // An answer to a question that was given up must not touch the refusals, which belong to the
    // whole claim.
    if (signal.aborted) return
    // The former flag has to be read before the next line overwrites it, or an earlier refusal
    // would stay when a device is found.
    if (refusals.restoreDetailEmpty) refusals.lift()
    refusals.restoreDetailEmpty = !lost
    if (!lost) refusals.check()
    return lost
  }

  get lostDevice(): LostDevice | undefined {
    return this.#lost.value
  }

  /** What the bank credits to its P&L account for the lost device. */
  get enquiryVal() {
    return this.#enquiry.value
  }

  get #day() {
    const {
      codeClaim: { claim, rules },
      subType,
    } = this.#entering
    const { ClaimDate = '', FromPlace } = this.#values()
    if (!isDay(ClaimDate) || (claim.id && rules.skipsDayBalanceOnceSaved)) return undefined
    return {
      ClaimTypeID: claim.typeId,
      ClaimSubTypeID: subType.claimSubTypeId,
      ClaimDate,
      CityID: FromPlace,
      CombinationID: 0,
    }
  }

  /** Waits for the answers that a voucher carries. False where one of them didn't come. */
  async areAnswered() {
    // One after the other, because the enquiry has no question until the lost device has brought
    // its reference number.
    for (const lookup of [this.#gst, this.#lost, this.#enquiry]) await lookup.answer()
    // An error of the GSTIN lookup doesn't turn the result false.
    return !this.#lost.error && !this.#enquiry.error
  }

  showLostDevice() {
    if (!this.#entering.codeClaim.rules.restores) return nothing
    const lost = this.lostDevice
    const known = {
      'Request number': lost?.requestNo,
      'Bought on': dayName(lost?.purchaseDate),
      'Amount reimbursed': claimMoney(lost?.amount),
    }
    return html`${failedLine(this.#lost, t('Your device did not load'))}
    ${failedLine(this.#enquiry, t('The insurance details did not load'))}
    <div class="card card-body claim-values">${facts(known, { missing: '–' })}</div>`
  }

  /** What the day's limit leaves for the voucher; nothing where there is none, or the type may go beyond it. */
  dayLeft(ClaimDate: Day | undefined, others: Voucher[]) {
    const { codeClaim, subType } = this.#entering
    const balance = codeClaim.claim.type?.claimVoilation ? undefined : this.#dayBalance.value
    return balance && leftFor({ ClaimDate, ClaimSubTypeID: subType.claimSubTypeId }, others, balance, subType)
  }

  showDayBalance(voucher: Voucher, others: Voucher[]) {
    const { subType } = this.#entering
    const { value: balance, error } = this.#dayBalance
    // Comes before the error, so a failed lookup stays silent for a sub-type that has no daily
    // eligibility.
    if (!balance && !subType.isGetDailyEligibility) return nothing
    if (error) return failedLine(this.#dayBalance, t("The day's balance did not load"))
    return html`<p class="box justify-content-between" role="status">
      ${t('Balance for the day')} <b>${balance ? claimMoney(leftFor(voucher, others, balance, subType)) : '–'}</b>
    </p>`
  }
}
