import type { AnyView } from '#frame/view'
import { asIs, first, record } from '#server/read'
import { microService } from '#server/servers'
import { sendAll } from '#ui/form'
import type { ClaimInHand } from '../core/claimInHand'
import { applyFuelConversion, type ClaimSave, giveUp, saveClaim } from '../core/save.server'
import { tellResult } from '../form/sendClaim'

/** The id that the next save must carry, as the server gave it. */
export async function getClaimRequestId() {
  const row = await microService.get(
    'get_claim_request_id',
    { claimRequestID: '', isDelete: 1 },
    first(record({ claimRequestID: asIs })),
  )
  return (row?.claimRequestID as string | number | undefined) || giveUp()
}

/** Saves a form's claim as a draft or submits it, and tells the user how that went. */
export async function sendClaim(
  form: AnyView,
  claim: ClaimInHand,
  save: ClaimSave,
  isFuelConversion: boolean,
) {
  const result = await sendAll(form, () => (isFuelConversion ? applyFuelConversion(save) : saveClaim(save)))
  if (result.isSaved) claim.letGo()
  await tellResult(result)
  return result
}
