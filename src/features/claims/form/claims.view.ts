import { keyed } from 'lit/directives/keyed.js'
import { askBeforeLoss } from '#frame/entered'
import { mayLeave } from '#frame/popups'
import { view } from '#frame/slot'
import { state, View } from '#frame/view'
import { staying } from '#ui/staying'
import type { ClaimInHand } from '../core/claimInHand'
import { keepVouchers } from '../core/keepVouchers'
import { takeBack } from './takeBack'
import type { FormVariant } from './variants'

interface Options {
  claim: ClaimInHand
  /** The standard form unless given. */
  variant?: FormVariant
  onClose: (isSaved: boolean) => void
}

/** The claim form: a page's whole content, by turns the entry of a voucher and the list of them. */
export default class ClaimForm extends View<Options> {
  /** Set while a voucher is entered. */
  @staying @state() private entry?: { index?: number }

  override connectedCallback() {
    if (!this.hasUpdated) keepVouchers(this, this.options.claim)
    super.connectedCallback()
  }

  override willUpdate() {
    if (!this.hasUpdated && !this.options.claim.id && !this.options.claim.vouchers.length) this.entry = {}
  }

  override init() {
    takeBack(this.back, this.signal)
    askBeforeLoss(this, this.options.claim)
  }

  private back = async () => {
    const { claim, onClose } = this.options
    const hasList = this.entry && (claim.id || claim.vouchers.length)
    // The list of vouchers outlasts the entry of one.
    if (!(await mayLeave(hasList ? [...this.children] : [this]))) return
    if (hasList) this.showList()
    else onClose(false)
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
