/*
 * Opens the claim that the address names, or a new one, and shows the form for its type. `claim`
 * loads first; `setUp` then follows the type chosen in it and brings that type's sub-types. Once
 * both are there, `render` passes them to the `claimCodeForm` view. Until then the page has its
 * own `main`, where `withoutForm` says why there is no form or offers the types.
 */
import { trackView } from '#device/analytics'
import { askBeforeLoss } from '#frame/entered'
import { prefetch } from '#frame/screens'
import { view } from '#frame/slot'
import { stays } from '#frame/unsent'
import { html, nothing, t, View } from '#frame/view'
import { Following } from '#ui/following'
import { emptyState, Fetched } from '#ui/states'
import { ClaimInHand } from '../../core/claimInHand'
import { keepVouchers } from '../../core/keepVouchers'
import { typeChoice } from '../../core/typeChoice'
import { claimYear } from '../../core/year'
import { readSelection, typesFor } from '../selection'
import { claimSubTypeFill } from '../setUp.server'
import { GetTransactionDataForVouchers } from '../stored.server'
import { hasCodeForm } from '../summary/claimScreens'

/** A new claim of a type, or a stored one with its own vouchers and year. */
async function openClaim(address: string) {
  const selection = readSelection(address)
  const { claimTypeId, claimRequestId: id, approvalStatus } = selection
  const { vouchers, claim } = id
    ? await GetTransactionDataForVouchers(id)
    : { vouchers: [], claim: undefined }
  // The year decides which types are listed here and which sub-types `setUp` asks for later, so a
  // stored claim goes by its own.
  const year = claim?.Year ?? claimYear()
  const types = await typesFor(selection, year)
  return new ClaimInHand({
    types: types.filter(({ claimCode }) => hasCodeForm(claimCode)),
    typeId: claim?.ClaimTypeID || claimTypeId,
    year,
    id,
    vouchers,
    status: claim?.Status || approvalStatus,
    approverRemark: claim?.ApproverRemarks,
  })
}

/** "Apply Expense": the bank's claims whose form follows from their claim code. */
export default class ApplyClaims extends View<{ options: string }> {
  private claim = new Fetched(this, () => this.open(), { isOnce: true })

  /**
   * The key is falsy while the claim is loading or can't be changed. An ID comes only from a
   * loaded claim, so `claim.value!` holds in the fill.
   */
  private setUp = new Following(
    this,
    () => this.claim.value?.isChangeable && this.claim.value.type?.claimTypeID,
    typeId => claimSubTypeFill(typeId, this.claim.value!.year),
    { hasFields: true },
  )

  private async open() {
    const claim = await openClaim(this.options.options)
    askBeforeLoss(this, claim)
    // The claim alone holds the chosen type: what stays with the page is read from it and written
    // back to it.
    stays<string>(this, 'type', {
      get: () => claim.typeId,
      set: id => {
        claim.typeId = id
      },
    })
    keepVouchers(this, claim)
    return claim
  }

  override init() {
    trackView('claim_apply')
    for (const name of ['claimCodeForm', 'claimCodeEntry']) prefetch('view', name)
  }

  /** What stands in the form's place. */
  private withoutForm(claim: ClaimInHand) {
    if (!claim.isChangeable) return emptyState({ title: t('This claim can no longer be changed') })
    const empty = { title: t('Nothing can be claimed under this category') }
    return html`${claim.type ? typeChoice(this, claim) : nothing} ${this.setUp.show(() => emptyState(empty), { empty })}`
  }

  override render(): unknown {
    const claim = this.claim.value
    const { value: setUp, isLoading, error } = this.setUp
    // Loading alone doesn't take the form away, it is passed on as `isOfOtherType`. An error or an
    // empty list of sub-types does, which brings `withoutForm` back.
    if (claim && setUp?.subTypes.length && !error)
      return view('claimCodeForm', {
        claim,
        setUp,
        isOfOtherType: isLoading,
        types: () => typeChoice(this, claim),
      })
    return html`<main class="app-main form">${this.claim.show(claim => this.withoutForm(claim))}</main>`
  }
}
