import { loginFields } from '#base/identity'
import { aborted, ajaxErrorCall, refused } from '#server/errors'
import { asIs, coreReply, first, map, record, text } from '#server/read'
import { coreService } from '#server/servers'
import { claimed } from './claimed'
import type { NamedClaim } from './claimInHand'

/** For a good reply that lacks what it was asked for. */
export async function endWithFailure(message = ''): Promise<never> {
  await ajaxErrorCall(refused(message))
  throw aborted()
}

/** The id that the next save must carry, as the server gave it. */
async function getClaimRequestId() {
  const { Table1 } = await coreService.post(
    'get_request_claim_id',
    { ClaimRequestID: 0, IsDelete: 1, ...loginFields() },
    record({ Table1: first(record({ ClaimRequestID: asIs })) }),
  )
  return (Table1?.ClaimRequestID as string | number | undefined) || endWithFailure()
}

/** The id that every voucher of the next save must carry. */
async function generateClaimRootId(RootId: number, ClaimID: string) {
  const body = { RootId, ClaimID, ...loginFields() }
  const { Message } = await coreService.post('check_vocher_root_id', body, record({ Message: text }))
  return Message || endWithFailure()
}

/** Both ids of one attempt to save, or neither. */
export async function claimIds(RootId: number, ClaimID: string) {
  const [claimRequestId, rootIdCode] = await Promise.all([
    getClaimRequestId(),
    generateClaimRootId(RootId, ClaimID),
  ])
  return { claimRequestId, rootIdCode }
}

export interface ClaimSave extends NamedClaim {
  ClaimRequestID?: string | number
  XMLVariable1: string
  /** "0" keeps a draft. */
  IsSubmit: '0' | '1'
  TotalAppliedAmount: string | number
  IsFuelConversion?: unknown
  PaymentTypeID?: string
}

/** The servers refuse a claim within a good reply: in the `Error` of its first row. */
export const saveResult = map(
  coreReply({ Table1: first(record({ Error: text, Success: text })) }),
  ({ Message, Table1: row }) => {
    if (row?.Error) return { isSaved: false, message: row.Error }
    return Message === 'Success'
      ? { isSaved: true, message: row?.Success ?? '' }
      : { isSaved: false, message: Message }
  },
)

/** Saves what the user claims: a claim in hand, or a trip. */
export function saveClaim(save: ClaimSave) {
  const isDraft = save.IsSubmit === '0'
  const withoutIds = {
    ...save,
    ClaimRequestID: undefined,
    XMLVariable1: save.XMLVariable1.replace(/ RtId='[^']*'/g, ''),
  }
  return coreService.post(
    'claim_save',
    { ...save, ...loginFields() },
    saveResult,
    // A draft that is saved in its place leaves no trace.
    Number(save.ClaimID) && isDraft
      ? undefined
      : claimed(save.ClaimTypeID, save.TotalAppliedAmount, isDraft, withoutIds),
  )
}

/** Has the fuel conversion checked, and saves with its answer under a new id. */
export async function applyFuelConversion(save: ClaimSave) {
  const { Message, Table1 } = await coreService.post(
    'claim_fuel_conversion',
    { ...save, ...loginFields() },
    coreReply({ Table1: first(record({ RetVal: asIs })) }),
  )
  if (Message !== 'Success' || !Table1) return endWithFailure('Unable to fuel conversion, please try again.')
  const ClaimRequestID = await getClaimRequestId()
  return saveClaim({ ...save, ClaimRequestID, IsFuelConversion: Table1.RetVal })
}
