import { sessionVars } from '#base/vars'
import { askBeforeLoss, type Entered } from '#frame/entered'
import { type Address, afterNavigation, navigate } from '#frame/pages'
import { mayLeave } from '#frame/popups'
import { stays, unsentAt } from '#frame/unsent'
import type { AnyView } from '#frame/view'
import type { ClaimInHand } from '../core/claimInHand'
import { keepVouchers } from '../core/keepVouchers'
import type { ListedClaim } from '../core/stored.server'

type Name = 'newClaim' | 'travelExpense'

/** What tells the claim and the page that were open as the phone ended the app. */
interface Left {
  address: Address
  typeId: string
  /** The voucher that was being changed. */
  index?: number
  /** Of a new claim. */
  claimType?: string
  /** Of a stored one. */
  listed?: ListedClaim
}

export const leftClaimOf = (name: Name) => unsentAt(`${name}, left`) as Left | undefined

/** A claim that goes between two pages, the entry of a voucher and the list of them. Who leaves both is asked first. */
export class ClaimOfPages implements Entered {
  left?: Left
  #goesOn = false
  #kept?: ClaimInHand
  readonly #address = location.hash.slice(1) as Address
  readonly #host: AnyView
  readonly #name: Name

  constructor(host: AnyView, name: Name) {
    this.#host = host
    this.#name = name
    askBeforeLoss(host, this)
    stays<Left>(host, 'left', {
      as: () => name,
      get: () => {
        const {
          claim,
          index,
          claimType,
          listed,
        }: Partial<SessionVars['newClaim'] & SessionVars['travelExpense']> = sessionVars[name] ?? {}
        if (!claim) return this.left
        return { address: this.#address, typeId: claim.typeId, index, claimType, listed }
      },
      set: left => {
        this.left = left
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

  /** Leads to the page that was open as the phone ended the app. */
  async goBack() {
    const address = this.left?.address
    this.left = undefined
    if (!address || address === this.#address) return
    await this.goOn(address)
    await afterNavigation()
  }
}
