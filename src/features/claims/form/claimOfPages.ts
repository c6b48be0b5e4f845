import { sessionVars } from '#base/vars'
import { askBeforeLoss, type Entered } from '#frame/entered'
import { type Address, navigate } from '#frame/pages'
import { mayLeave } from '#frame/popups'
import { stays } from '#frame/unsent'
import type { AnyView } from '#frame/view'
import type { ClaimInHand } from '../core/claimInHand'
import { keepVouchers } from '../core/keepVouchers'

/** A claim that goes between two pages, the entry of a voucher and the list of them. Who leaves both is asked first. */
export class ClaimOfPages implements Entered {
  /** The claim's type and the voucher that was being changed, once the phone has ended the app. */
  chosen?: { typeId: string; index?: number }
  #goesOn = false
  #kept?: ClaimInHand
  readonly #host: AnyView
  readonly #name: 'newClaim' | 'travelExpense'

  constructor(host: AnyView, name: 'newClaim' | 'travelExpense') {
    this.#host = host
    this.#name = name
    askBeforeLoss(host, this)
    stays<ClaimOfPages['chosen']>(host, 'chosen', {
      as: () => name,
      get: () => {
        const { claim, index } = sessionVars[name] ?? {}
        return claim ? { typeId: claim.typeId, index } : this.chosen
      },
      set: chosen => {
        this.chosen = chosen
      },
    })
    host.addController({ hostUpdate: () => this.#keep() })
  }

  get #claim() {
    return sessionVars[this.#name]?.claim
  }

  /** Some pages have to fetch it first. */
  #keep() {
    const claim = this.#claim
    if (claim && claim !== this.#kept) keepVouchers(this.#host, claim)
    this.#kept = claim
  }

  get isUnsent() {
    return !this.#goesOn && !!this.#claim?.isUnsent
  }

  letGo() {
    sessionVars[this.#name] = undefined
  }

  /** Leads to the other page. The vouchers outlast the entry of one. */
  async goOn(address: Address) {
    if (!(await mayLeave([...this.#host.children]))) return
    this.#goesOn = true
    navigate(address, { replace: true })
  }
}
