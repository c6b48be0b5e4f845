/*
 * Enters or changes one voucher of a new claim. The claim lies in sessionVars.newClaim, which the
 * page with its vouchers uses too, so both work on the same object. If there is none for this
 * claim type, a new one is set up from the types that may be claimed, starting with what
 * ClaimOfPages still holds from before.
 */
import { sessionVars } from '#base/vars'
import { header } from '#frame/header'
import { view } from '#frame/slot'
import { html, t, View } from '#frame/view'
import { Fetched } from '#ui/states'
import { categoryVariant } from '../category/variants'
import { ClaimInHand } from '../core/claimInHand'
import { claimTypeRefusal, kindOf } from '../core/kinds'
import { CDGetClaimEligibilityDetails, categories } from '../core/types.server'
import { ClaimOfPages } from '../form/claimOfPages'
import { takeBack } from '../form/takeBack'
import type { FormVariant } from '../form/variants'

declare global {
  interface SessionVars {
    /** The claim that goes between its entry and its voucher page, with the voucher to change. */
    newClaim: { claimType: string; claim: ClaimInHand; variant: FormVariant; index?: number }
  }
}

const titles: Record<string, string | undefined> = { ctc: 'CTC Claims', nctc: 'NON CTC Claims' }

/** Enters one voucher of a new claim. */
export default class ClaimForm extends View<{ claimType: string }> {
  private held = new ClaimOfPages(this, 'newClaim')

  private inHand = new Fetched(this, async () => {
    const { claimType } = this.options
    // A claim of the other category is not taken over: going from nctc to ctc sets up a new one.
    if (sessionVars.newClaim?.claimType === claimType) return sessionVars.newClaim
    const category = claimType === 'ctc' ? categories.ctc : categories.nctc
    const left = this.held.left?.claimType === claimType ? this.held.left : undefined
    const all = await CDGetClaimEligibilityDetails(category, 'CY')
    const types = all.filter(type => kindOf(type) === 'standard' && !claimTypeRefusal(type))
    // Stops a page that was left during the request before it can overwrite the shared claim.
    this.signal.throwIfAborted()
    // A type that may no longer be claimed is not found here. The claim then starts without a
    // type, and goBack is not called.
    const type = types.find(({ claimTypeID }) => claimTypeID === left?.typeId)
    const claim = new ClaimInHand({ types, typeId: type?.claimTypeID, year: 'CY' })
    sessionVars.newClaim = types.length
      ? { claimType, claim, variant: categoryVariant(claim, category), index: left?.index }
      : undefined
    if (type) await this.held.goBack()
    return sessionVars.newClaim
  })

  override init() {
    const title = titles[this.options.claimType]
    if (title) header.set({ title })
    takeBack(this.back, this.signal)
  }

  private showVouchers = () => this.held.goOn('applyClaimScreen')

  /**
   * With vouchers in the claim, back leads to their list; without them, or before the claim is
   * there, it leaves the page.
   */
  private back = () => (this.inHand.value?.claim.vouchers.length ? this.showVouchers() : history.back())

  override render() {
    if (!this.inHand.value)
      return html`<main class="app-main">
        ${this.inHand.show(() => html``, { empty: { title: t('Nothing to claim') } })}
      </main>`
    const { claim, variant, index } = this.inHand.value
    return view('voucherEntry', { claim, variant, index, onDone: this.showVouchers })
  }
}
