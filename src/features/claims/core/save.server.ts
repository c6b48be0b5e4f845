import { loginFields } from '#base/identity'
import { aborted, ajaxErrorCall, refused, refusedAgain } from '#server/errors'
import { asIs, coreReply, first, map, record, text } from '#server/read'
import { type Asked, coreService } from '#server/servers'
import type { NamedClaim } from './claimInHand'

/** For a good reply that lacks what it was asked for. */
export async function giveUp(message = ''): Promise<never> {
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
  return (Table1?.ClaimRequestID as string | number | undefined) || giveUp()
}

/** The id that every voucher of the next save must carry. */
async function generateClaimRootId(RootId: number, ClaimID: string) {
  const body = { RootId, ClaimID, ...loginFields() }
  const { Message } = await coreService.post('check_vocher_root_id', body, record({ Message: text }))
  return Message || giveUp()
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

/** The forms whose claims may have arrived although no clear answer came. */
const unclear = new WeakSet()

/** Why a form's claim can't be made. After a lost answer it says what may be the cause. */
export const explained = (form: object, message: string) =>
  unclear.has(form) ? refusedAgain(message) : message

/** Saves a form's claim that has no id of its own. */
export async function saveOf<Result extends { isSaved: boolean; message: string }>(
  form: object,
  save: (asked: Asked) => Promise<Result>,
): Promise<Result> {
  const result = await save({ onUnclear: () => unclear.add(form) })
  return result.isSaved ? result : { ...result, message: explained(form, result.message) }
}

/** The last saves that had no clear answer, and whether a refusal has said since that they may have arrived. */
const unanswered = new WeakMap<object, { save: ClaimSave; isTold?: boolean }>()

/** What a save holds beside the ids of its attempt. */
const contentOf = (save: ClaimSave) =>
  JSON.stringify({
    ...save,
    ClaimRequestID: undefined,
    XMLVariable1: save.XMLVariable1.replaceAll(/ RtId='[^']*'/g, ''),
  })

/** The save with the ids that it has to go out with. */
function withIds(save: ClaimSave, claimed: object) {
  const known = unanswered.get(claimed)
  // What the servers have already is only replaced, and another type is another claim.
  if (!known || Number(save.ClaimID) || save.ClaimTypeID !== known.save.ClaimTypeID) return save
  if (contentOf(save) === contentOf(known.save)) return known.save
  return known.isTold ? save : { ...save, ClaimRequestID: known.save.ClaimRequestID ?? save.ClaimRequestID }
}

/**
 * Saves what the user claims: a claim in hand, or a trip. Sent again after a lost answer it keeps its id, which serves
 * only once: where the first save has arrived, the second is refused, and nothing stands twice. Who has read that, and
 * sends something else, means it.
 */
export async function saveClaim(save: ClaimSave, claimed: object) {
  const sent = withIds(save, claimed)
  const onUnclear = () => unanswered.set(claimed, { save: sent })
  const result = await coreService.post('claim_save', { ...sent, ...loginFields() }, saveResult, {
    onUnclear,
  })
  const known = unanswered.get(claimed)
  if (result.isSaved) unanswered.delete(claimed)
  if (result.isSaved || !known) return result
  known.isTold = true
  return { ...result, message: refusedAgain(result.message) }
}

/** Has the fuel conversion checked, and saves with its answer under a new id. */
export async function applyFuelConversion(save: ClaimSave, claimed: object) {
  const { Message, Table1 } = await coreService.post(
    'claim_fuel_conversion',
    { ...save, ...loginFields() },
    coreReply({ Table1: first(record({ RetVal: asIs })) }),
  )
  if (Message !== 'Success' || !Table1) return giveUp('Unable to fuel conversion, please try again.')
  const ClaimRequestID = await getClaimRequestId()
  return saveClaim({ ...save, ClaimRequestID, IsFuelConversion: Table1.RetVal }, claimed)
}
