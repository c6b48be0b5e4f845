/*
 * Sends a claim and reports the outcome. `submitVouchers` fetches ids, builds the save from the
 * claim and its variant, and passes it to `sendClaim`, which posts it, lets go of the claim once
 * it is saved and shows a message. A refusal comes back as a result with `isSaved` false; a failed
 * request is thrown to the caller.
 */
import { textMessages } from '#base/texts'
import { tell } from '#frame/popups'
import type { AnyView } from '#frame/view'
import { isSentBefore, somethingWrong } from '#server/errors'
import { updateNotificationCount } from '#session/pendingActions'
import { sendAll } from '#ui/sending'
import type { ClaimInHand } from '../core/claimInHand'
import { decimals } from '../core/money'
import { applyFuelConversion, type ClaimSave, claimIds, saveClaim } from '../core/save.server'
import { submissionDataSet, vouchersTotal } from '../core/vouchers'
import type { FormVariant } from './variants'

interface Sending {
  isFuelConversion?: boolean
  refusalTitle?: string
}

/** Saves a view's claim as a draft or applies it, and tells the user how that went. */
export async function sendClaim(
  view: AnyView,
  claim: ClaimInHand,
  save: ClaimSave,
  { isFuelConversion, refusalTitle = textMessages.messageTitle.alert }: Sending,
) {
  const post = () => (isFuelConversion ? applyFuelConversion(save) : saveClaim(save))
  const result = await sendAll(view, post).catch(error => {
    // The claim has reached the servers already, so it is let go as after a save, though the error
    // still goes on to the caller.
    if (isSentBefore(error)) claim.letGo()
    throw error
  })
  const { isSaved, message } = result
  if (isSaved) {
    claim.letGo()
    // Neither awaited nor allowed to fail the save: the claim is stored whatever becomes of the
    // count.
    updateNotificationCount().catch(() => {})
  }
  const done = save.IsSubmit === '0' ? 'Your draft has been saved.' : 'Your claim has been sent.'
  // The servers' own message goes before the standard texts, while the title depends on `isSaved`
  // alone.
  await tell(message || (isSaved ? done : somethingWrong), isSaved ? 'Success!' : refusalTitle)
  return result
}

/** The same for vouchers that carry an id of their own. True once the servers have them. */
export async function submitVouchers(
  view: AnyView,
  claim: ClaimInHand,
  variant: FormVariant,
  IsSubmit: ClaimSave['IsSubmit'],
) {
  const { vouchers, typeId, type } = claim
  // Comes first, as the request id and the root code go into the save; if it fails, nothing is
  // sent.
  const { claimRequestId, rootIdCode } = await claimIds(vouchers.length, typeId)
  const save: ClaimSave = {
    ClaimRequestID: claimRequestId,
    ...claim.named(),
    XMLVariable1: submissionDataSet(vouchers, rootIdCode, variant.blankAddition),
    IsSubmit,
    TotalAppliedAmount: vouchersTotal(vouchers, variant.claimedTotal).toFixed(decimals()),
    PaymentTypeID: variant.sendsPaymentType ? claim.paymentTypeId : undefined,
  }
  const { isFuelConversion } = type ?? {}
  const { refusalTitle } = variant
  const { isSaved } = await sendClaim(view, claim, save, { isFuelConversion, refusalTitle })
  return isSaved
}
