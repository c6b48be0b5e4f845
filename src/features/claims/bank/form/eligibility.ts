import type { Day } from '#base/days'
import { type AnyView, html, t } from '#frame/view'
import { isNone } from '#server/errors'
import { facts } from '#ui/facts'
import { Following } from '#ui/following'
import { type Money, sum, zero } from '#ui/money'
import { failedLine } from '#ui/states'
import type { ClaimInHand } from '../../core/claimInHand'
import { claimMoney } from '../../core/money'
import type { Voucher } from '../../core/vouchers'
import { whileTyping } from '../../core/whileTyping'
import { getEligibilitybyPurchaseDate } from '../checks.server'
import type { BankSubType } from '../setUp.server'
import type { CodeRules } from './claimCodes'
import { getCombineEligibilityDetails, getQuotaAmountAMA } from './lookups.server'

/** What a voucher takes of the eligibility. The tax on a device takes nothing of it. */
export const takenOfEligibility = ({ PayableAmount, ClaimAmount }: Voucher) =>
  sum([PayableAmount || ClaimAmount])

/** Whether a voucher takes from what the sub-type's vouchers may claim. */
export const isCounted = (
  { ClaimSubTypeID }: Voucher,
  { claimSubTypeId, eligibilityDeduct, finalAmount }: BankSubType,
) => eligibilityDeduct || !finalAmount || ClaimSubTypeID === claimSubTypeId

/** What may be claimed: by the purchase date, the combined eligibility, the quota, the sub-type or the type. */
export class BankEligibility {
  readonly #host: AnyView
  readonly #claim: ClaimInHand
  readonly #rules: CodeRules
  readonly #combined
  readonly #quota
  #byPurchaseDate?: Money
  #latest = 0

  constructor(host: AnyView, claim: ClaimInHand, rules: CodeRules) {
    this.#host = host
    this.#claim = claim
    this.#rules = rules
    const { typeId, year, status } = claim
    this.#combined = new Following(
      host,
      () => rules.isCombined && status !== 'Draft',
      () => getCombineEligibilityDetails(typeId, year),
    )
    this.#quota = new Following(
      host,
      () => rules.hasQuota,
      () => getQuotaAmountAMA(typeId),
    )
  }

  async readForPurchase(date: Day, service = '') {
    const mine = ++this.#latest
    const asked = this.#rules.isCombined ? { ServiceName: Number(service) || null } : undefined
    this.#byPurchaseDate = undefined
    const besides = whileTyping(this.#host.signal)
    const figure = await getEligibilitybyPurchaseDate(this.#claim.typeId, date, asked, besides)
    if (mine === this.#latest) this.#byPurchaseDate = figure
    this.#host.requestUpdate()
  }

  #figures(subType: BankSubType) {
    if (this.#byPurchaseDate) return { total: this.#byPurchaseDate, balance: this.#byPurchaseDate }
    const { type } = this.#claim
    const total = this.#combined.value?.totalEligibility ?? subType.amount ?? type?.eligibleAmt
    const balance = this.#combined.value?.remainingBalance ?? subType.finalAmount ?? type?.finalAmt
    const quota = this.#quota.value
    return quota ? { total: quota, balance: total && balance?.plus(quota).minus(total) } : { total, balance }
  }

  /** What these vouchers leave of the balance. */
  leftAfter(vouchers: readonly Voucher[], subType: BankSubType) {
    const counting = vouchers.filter(voucher => isCounted(voucher, subType))
    const left = this.#figures(subType).balance?.minus(sum(counting.map(takenOfEligibility)))
    return left?.lt(0) ? zero : left
  }

  /** The most that can be claimed beside these vouchers; nothing where no limit is known. */
  limitAfter(vouchers: readonly Voucher[], subType: BankSubType) {
    const { error } = this.#quota
    const isKnown = !error || isNone(error)
    return isKnown && this.#figures(subType).total?.gt(0) ? this.leftAfter(vouchers, subType) : undefined
  }

  /** Settles once the limit has come. */
  settled() {
    return this.#quota.answer()
  }

  show(subType: BankSubType) {
    const { amountLimit, amountLimitBasedOn, financialYear, advanceAmount } = subType
    // Where the purchase date has settled it, nothing else counts.
    const reads = this.#byPurchaseDate ? [] : [this.#combined, this.#quota]
    const isAwaited = reads.some(({ isLoading }) => isLoading)
    // The sub-type's own amounts would pass for the eligibility that didn't come.
    const hasFailed = reads.some(({ error }) => error && !isNone(error))
    const known = (value?: Money) => (isAwaited ? '…' : !hasFailed && claimMoney(value))
    const figures = {
      'Total eligibility': known(this.#figures(subType).total),
      'Remaining balance': known(this.leftAfter(this.#claim.vouchers, subType)),
      'Financial year': financialYear,
      Limit:
        amountLimit?.gt(0) && [claimMoney(amountLimit), t(amountLimitBasedOn)].filter(Boolean).join(' / '),
      Advance: advanceAmount?.gte(1) && claimMoney(advanceAmount),
    }
    return html`${facts(figures)}
    ${reads.map(read => failedLine(read, t('Your eligibility did not load')))}`
  }
}
