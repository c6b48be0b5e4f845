import { loginFields } from '#base/identity'
import { isAborted } from '#server/errors'
import { dictionary, first, type Id, list, map, oneOf, record, text } from '#server/read'
import { day, timeOfDay } from '#server/readDates'
import { coreService, quiet } from '#server/servers'
import type { Money } from '#ui/money'
import { ClaimInHand, isOpenToChange } from './claimInHand'
import { fieldKindOf } from './fields'
import { withPaymentIds } from './paymentModes'
import { claimStatus } from './status'
import { CDGetClaimEligibilityDetails, withOwnType } from './types.server'
import { personalCar, type Voucher, voucherValue } from './vouchers'

function readCell(key: string, value: string) {
  const kind = fieldKindOf(key)
  if (kind === 'date') return day('DD/MM/YYYY')(value) ?? ''
  if (kind === 'time') return timeOfDay(value) ?? ''
  // A month comes as its number, or as one of its days.
  return kind === 'month' && value.includes('/') ? String(Number(value.split('/')[1])) : value
}

export const storedVoucher = map(dictionary(text), (row): Voucher => {
  const cells = Object.entries(row).map(([key, value]) => [key, readCell(key, value)])
  const voucher: Voucher = Object.fromEntries(cells)
  // One's own car may have no number of its own on record.
  return row.CarType === '2' && !voucherValue(voucher, 'CarNo') ? { ...voucher, CarNo: personalCar } : voucher
})

const storedClaim = record({
  Table1: list(storedVoucher),
  Table2: first(
    record({ ClaimTypeID: text, Year: oneOf('CY', 'LY'), Status: claimStatus, ApproverRemarks: text }),
  ),
})

/** What the history knows of a claim; it counts where the claim's own reply has only the vouchers. */
export interface ListedClaim {
  ClaimId: Id
  claimTypeID: string
  status?: string
  ApproverRemarks: string
  AppliedAmount?: Money
}

export const getStoredClaim = (key: 'claim_edit' | 'claim_standard_edit', asked: object) =>
  coreService.post(key, { ...asked, ...loginFields() }, storedClaim, quiet)

async function open(
  key: 'claim_edit' | 'claim_standard_edit',
  asked: object,
  listed: ListedClaim,
): Promise<ClaimInHand> {
  const { Table1: vouchers, Table2: claim } = await getStoredClaim(key, { ClaimID: listed.ClaimId, ...asked })
  const typeId = claim?.ClaimTypeID || listed.claimTypeID
  const status = claim?.Status || listed.status || ''
  const types = await CDGetClaimEligibilityDetails(0, claim?.Year ?? 'CY').catch(error => {
    // Only a change needs the type's rules.
    if (isAborted(error) || isOpenToChange(status)) throw error
    return []
  })
  return new ClaimInHand({
    id: listed.ClaimId,
    types: withOwnType(types, { ...listed, claimTypeID: typeId }).filter(
      ({ claimTypeID }) => claimTypeID === typeId,
    ),
    typeId,
    vouchers: isOpenToChange(status) ? await withPaymentIds(vouchers, typeId) : vouchers,
    year: claim?.Year ?? 'CY',
    status,
    approverRemark: claim?.ApproverRemarks || listed.ApproverRemarks,
    filedFor: listed.AppliedAmount,
    latest: () => open(key, asked, listed),
  })
}

/** A claim that the servers keep, to change or to read. The caller shows a failure. */
export const openStoredClaim = (listed: ListedClaim) => open('claim_edit', {}, listed)

export const openTravelExpenseClaim = (listed: ListedClaim) =>
  open('claim_standard_edit', { ClaimTypeID: listed.claimTypeID }, listed)
