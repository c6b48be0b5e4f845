import type { AnyView } from '#frame/view'
import type { Id } from '#server/read'
import type { Money } from '#ui/money'
import type { ClaimType } from './types.server'
import { submissionDataSet, type Voucher, vouchersTotal } from './vouchers'
import { type ClaimYear, claimYear } from './year'

interface Start {
  /** Those among which the user may choose. */
  types: ClaimType[]
  /** The first one unless given. */
  typeId?: string
  year?: ClaimYear
  id?: Id
  vouchers?: readonly Voucher[]
  status?: string
  approverRemark?: string
  filedFor?: Money
  latest?: () => Promise<ClaimInHand>
}

export const isOpenToChange = (status: string) => /^(draft|returned)/i.test(status)

/** The claim that the user is filling in or reading, from its first voucher to its save. */
export class ClaimInHand {
  readonly types: ClaimType[]
  readonly year: ClaimYear
  /** Empty for a claim that the servers don't have yet; so is its `status`. */
  readonly id: Id
  status: string
  readonly approverRemark: string
  /** The amount that the history tells. */
  readonly filedFor?: Money
  /** Reads a stored claim anew. */
  readonly latest?: () => Promise<ClaimInHand>
  typeId: string
  vouchers: readonly Voucher[]
  #stored: readonly Voucher[]
  /** What stood in a voucher's form when its sub-type changed: the fields that the new one has too take it over. */
  typed?: Voucher
  /** The screen that keeps its vouchers: it finds those that wait for another type. */
  keeper?: AnyView

  constructor(start: Start) {
    const { types, typeId, year, id = '', vouchers = [], status = '', approverRemark = '' } = start
    this.types = types
    this.filedFor = start.filedFor
    this.latest = start.latest
    this.typeId = typeId ?? types[0]?.claimTypeID ?? ''
    this.year = year ?? claimYear()
    this.id = id
    this.status = status
    this.approverRemark = approverRemark
    this.vouchers = this.#stored = vouchers
  }

  /** Missing where none is offered. */
  get type() {
    return this.types.find(({ claimTypeID }) => claimTypeID === this.typeId)
  }

  get total() {
    return vouchersTotal(this.vouchers)
  }

  /** That of its first voucher; missing while none is chosen. */
  get paymentTypeId() {
    const payment = this.vouchers[0]?.PaymentId
    return Number(payment) ? payment : undefined
  }

  get isChangeable() {
    return !this.id || isOpenToChange(this.status)
  }

  /** Leaving it now would lose vouchers. */
  get isUnsent() {
    return this.vouchers !== this.#stored && this.vouchers.length > 0
  }

  /** The servers have its vouchers, or the user does without them. */
  letGo() {
    this.#stored = this.vouchers
  }

  /** What another device may have changed since. */
  get asStored() {
    return [this.status, submissionDataSet(this.#stored)]
  }

  /** Takes over what another device has changed, unless something was entered here. */
  follow({ status, vouchers }: ClaimInHand) {
    if (this.isUnsent) return
    this.status = status
    this.vouchers = this.#stored = vouchers
  }

  /** What isn't sent yet, with what it was entered over. */
  get unsent() {
    return this.isUnsent ? { typeId: this.typeId, vouchers: this.vouchers, stored: this.#stored } : undefined
  }

  /** The phone has ended the app since. */
  takeBack({ typeId, vouchers, stored }: NonNullable<ClaimInHand['unsent']>) {
    if (!this.isChangeable) return
    this.typeId = typeId
    this.vouchers = vouchers
    this.#stored = stored
  }

  /** The claim as requests name it; the sub-type is the first voucher's unless given. */
  named(ClaimSubTypeID = this.vouchers[0]?.ClaimSubTypeID ?? '') {
    return { ClaimTypeID: this.typeId, ClaimSubTypeID, ClaimID: this.id || 0 }
  }
}

export type NamedClaim = ReturnType<ClaimInHand['named']>
