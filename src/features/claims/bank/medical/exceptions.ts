import { type Day, today } from '#base/days'
import { tell } from '#frame/popups'
import type { AnyView } from '#frame/view'
import type { Asked } from '#server/servers'
import type { Money } from '#ui/money'
import type { ClaimInHand } from '../../core/claimInHand'
import { whileTyping } from '../../core/whileTyping'
import { type Exception, getEligibilitybyPurchaseDate, getExceptionalValidation } from '../checks.server'

/** What the servers have against the claim, for the day that was checked last. */
export class Exceptions {
  latest?: Exception
  /** What someone on sabbatical can claim for that day. */
  combinedEligibility?: Money
  readonly #host: AnyView
  readonly #claim: () => ClaimInHand
  #checks = 0

  constructor(host: AnyView, claim: () => ClaimInHand) {
    this.#host = host
    this.#claim = claim
  }

  /** A sabbatical closes the whole form for the clerical staff. */
  get hidesForm() {
    const isClerical = this.#claim().type?.claimCode === 'MedicalReimbursementClerical'
    return isClerical && this.latest?.outcome === 'sabbatical'
  }

  /** Without the notes and the disclaimers nothing can be submitted. */
  get hidesDisclaimers() {
    return this.latest?.outcome === 'scp'
  }

  /** Asks for a bill's day, or for today, and tells the user what stands against it. `signal` is that of the entry. */
  async check(date?: Day, signal?: AbortSignal) {
    const { typeId } = this.#claim()
    const mine = ++this.#checks
    const asked = whileTyping(signal)
    const exception = await getExceptionalValidation(typeId, date, asked)
    this.#host.signal.throwIfAborted()
    if (mine !== this.#checks) return
    const { outcome, message } = exception
    this.latest = exception
    this.#host.requestUpdate()
    if (outcome === 'sabbatical' || outcome === 'scp') await tell(message)
    this.combinedEligibility = undefined
    if (outcome === 'sabbatical') this.#readEligibility(date ?? today(), asked)
    return outcome
  }

  async #readEligibility(date: Day, asked?: Asked) {
    const mine = this.#checks
    const eligibility = await getEligibilitybyPurchaseDate(this.#claim().typeId, date, undefined, asked)
    if (mine !== this.#checks) return
    this.combinedEligibility = eligibility
    this.#host.requestUpdate()
  }
}
