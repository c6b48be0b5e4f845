/*
 * Gathers what the medical claim form needs from the servers and puts it into one ClaimInHand. The
 * stored claim is read first, because its year decides which types and sub-types are asked for
 * next.
 */
import { isSameId, type Read } from '#server/read'
import { ClaimInHand } from '../../core/claimInHand'
import { claimYear } from '../../core/year'
import { type readSelection, typesFor } from '../selection'
import { claimSubTypeFill } from '../setUp.server'
import { GetTransactionDataForVouchers } from '../stored.server'
import { getMedicalClaimDetail } from './medicalClaim.server'

/** A new medical claim, or a stored one with its treatment and vouchers; nothing for one that can't be filled in. */
export async function openMedicalClaim(selection: Read<typeof readSelection>) {
  const { claimTypeId, claimRequestId: id } = selection
  if (!claimTypeId) return
  // A new claim has no id, so both values stay undefined and the optional chaining below gives a
  // claim without vouchers.
  const [stored, transactions] = id
    ? await Promise.all([getMedicalClaimDetail(id), GetTransactionDataForVouchers(id)])
    : []
  const year = transactions?.claim?.Year ?? claimYear()
  const [types, setUp] = await Promise.all([typesFor(selection, year), claimSubTypeFill(claimTypeId, year)])
  // Fills in for a voucher without ActionRemarks of its own; the two answers are matched by
  // voucher id.
  const remarkOn = (id?: string) => stored?.Voucher.find(({ Id }) => isSameId(Id, id))?.approverRemark
  const claim = new ClaimInHand({
    types,
    typeId: claimTypeId,
    year,
    id,
    vouchers: transactions?.vouchers.map(voucher => ({
      ...voucher,
      ActionRemarks: voucher.ActionRemarks || remarkOn(voucher.Id),
    })),
    status: stored?.approvalStatus,
    approverRemark: stored?.approverRemarks,
  })
  // A claim without a known type, one that may not be changed, or a year without sub-types gives
  // undefined, so callers must handle that.
  return claim.type && claim.isChangeable && setUp.subTypes.length ? { claim, setUp, stored } : undefined
}

export type OpenedMedicalClaim = NonNullable<Awaited<ReturnType<typeof openMedicalClaim>>>
