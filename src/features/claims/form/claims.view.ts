import { keyed } from 'lit/directives/keyed.js'
import { view } from '#frame/slot'
import { state, View } from '#frame/view'
import type { ClaimInHand } from '../core/claimInHand'
import { mayLeave, takeBack } from './leaveClaim'
import type { FormVariant } from './variants'

declare global {
  interface Views {
    claims: ClaimForm
  }
}

interface Options {
  claim: ClaimInHand
  /** The standard form unless given. */
  variant?: FormVariant
  onClose: (isSaved: boolean) => void
}

/** The claim form: a page's whole content, by turns the entry of a voucher and the list of them. */
export default class ClaimForm extends View<Options> {
  /** Set while a voucher is entered. */
  @state() private entry?: { index?: number }

  override willUpdate() {
    if (!this.hasUpdated && !this.options.claim.id && !this.options.claim.vouchers.length) this.entry = {}
  }

  override init() {
    takeBack(this.back, this.signal)
  }

  private back = async () => {
    const { claim, onClose } = this.options
    if (this.entry && (claim.id || claim.vouchers.length)) return this.showList()
    if (await mayLeave(claim)) onClose(false)
  }

  private showList = () => {
    this.entry = undefined
  }

  private showEntry = (index?: number) => {
    this.entry = { index }
  }

  override render(): unknown {
    const { claim, variant, onClose } = this.options
    const { entry } = this
    return keyed(
      entry,
      entry
        ? view('voucherEntry', { claim, variant, index: entry.index, onDone: this.showList })
        : view('voucherList', {
            claim,
            variant,
            onEntry: this.showEntry,
            onSaved: () => onClose(true),
            onBack: this.back,
          }),
    )
  }
}
