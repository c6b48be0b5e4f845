import { day, dictionary, first, list, map, oneOf, record, text, timeOfDay } from '#server/read'
import { coreService } from '#server/servers'
import { ClaimInHand } from './claimInHand'
import { fieldKindOf } from './fields'
import { signedIn } from './request'
import { CDGetClaimEligibilityDetails } from './types.server'
import type { Voucher } from './vouchers'

function readCell(key: string, value: string) {
  const kind = fieldKindOf(key)
  if (kind === 'date') return day('DD/MM/YYYY')(value) ?? ''
  if (kind === 'time') return timeOfDay(value) ?? ''
  // A month comes as its number, or as one of its days.
  return kind === 'month' && value.includes('/') ? String(Number(value.split('/')[1])) : value
}

const voucher = map(dictionary(text), (row): Voucher => {
  const cells = Object.entries(row).map(([key, value]) => [key, readCell(key, value)])
  return { ...Object.fromEntries(cells), ...(row.CarType === '2' && { CarNo: 'Personal Car' }) }
})

const storedClaim = record({
  Table1: list(voucher),
  Table2: first(record({ ClaimTypeID: text, Year: oneOf('CY', 'LY'), Status: text, ApproverRemarks: text })),
})

async function open(key: string, asked: { ClaimID: string; ClaimTypeID?: string }) {
  const body = { ...asked, ...signedIn() }
  const { Table1: vouchers, Table2: claim } = await coreService.post(key, body, storedClaim, { quiet: true })
  const typeId = claim?.ClaimTypeID || asked.ClaimTypeID || vouchers[0]?.ClaimTypeID || ''
  const types = await CDGetClaimEligibilityDetails(0, claim?.Year)
  return new ClaimInHand({
    id: asked.ClaimID,
    types: types.filter(({ claimTypeID }) => claimTypeID === typeId),
    typeId,
    vouchers,
    year: claim?.Year,
    status: claim?.Status,
    approverRemark: claim?.ApproverRemarks,
  })
}

/** A claim that the servers keep, to change or to read. The caller shows a failure. */
export const openStoredClaim = (ClaimID: string) => open('claim_edit', { ClaimID })

export const openTravelExpenseClaim = (ClaimID: string, ClaimTypeID: string) =>
  open('claim_standard_edit', { ClaimID, ClaimTypeID })
