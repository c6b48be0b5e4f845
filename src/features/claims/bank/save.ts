import { asIs, first, record } from '#server/read'
import { microService } from '#server/servers'
import { endWithFailure } from '../core/save.server'

/** The id that the next save must carry, as the server gave it. */
export async function getClaimRequestId() {
  const row = await microService.get(
    'get_claim_request_id',
    { claimRequestID: '', isDelete: 1 },
    first(record({ claimRequestID: asIs })),
  )
  return (row?.claimRequestID as string | number | undefined) || endWithFailure()
}
