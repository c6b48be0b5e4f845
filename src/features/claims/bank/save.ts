import { asIs, first, record } from '#server/read'
import { microService } from '#server/servers'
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

/** Saves a draft or submits a claim, and tells the user how that went. */
export async function sendClaim<Save extends ClaimSave>(save: Save, isFuelConversion: boolean) {
  const result = await (isFuelConversion ? applyFuelConversion(save) : saveClaim(save))
  await tellResult(result)
  return result
}
