import { textMessages } from '#base/texts'
import { tell } from '#frame/popups'
import { somethingWrong } from '#server/errors'
import { updateNotificationCount } from '#session/pendingActions'
import type { ClaimInHand } from '../core/claimInHand'
import { applyFuelConversion, type ClaimSave, claimIds, saveClaim } from '../core/save.server'
import { submissionDataSet } from '../core/vouchers'
import type { FormVariant } from './variants'

/** Saves a claim as a draft or applies it, and tells the user how that went. True once the servers have it. */
export async function submitVouchers(
  claim: ClaimInHand,
  variant: FormVariant,
  IsSubmit: ClaimSave['IsSubmit'],
) {
  const { vouchers, typeId, type } = claim
  const { claimRequestId, rootIdCode } = await claimIds(vouchers.length, typeId)
  const save: ClaimSave = {
    ClaimRequestID: claimRequestId,
    ...claim.named(),
    XMLVariable1: submissionDataSet(vouchers, rootIdCode, variant.blankAddition),
    IsSubmit,
    TotalAppliedAmount: claim.total.toFixed(2),
    PaymentTypeID: variant.sendsPaymentType ? claim.paymentTypeId : undefined,
  }
  const result = await (type?.isFuelConversion ? applyFuelConversion(save) : saveClaim(save))
  if (result.isSaved) claim.letGo()
  await tellResult(result, variant.refusalTitle)
  return result.isSaved
}

export function tellResult(
  { isSaved, message }: { isSaved: boolean; message: string },
  refusalTitle: string = textMessages.messageTitle.alert,
) {
  if (isSaved) updateNotificationCount().catch(() => {})
  return tell(message || (isSaved ? '' : somethingWrong), isSaved ? 'Success!' : refusalTitle)
}
