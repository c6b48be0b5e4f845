import { type Id, list, map, type Read, record, rowsWith, text } from '#server/read'
import { day } from '#server/readDates'
import { microService, orNone } from '#server/servers'
import { amount } from '#ui/money'
import type { Sanction } from '../../bank/medical/medicalClaim.server'

/** The remarks among which an approver chooses. */
export const getRemarkList = () =>
  microService.get(
    'getRemarkList',
    undefined,
    map(rowsWith('Remark', record({ Remark: text })), rows => rows.map(({ Remark }) => Remark)),
    { quiet: true, zeroIsNone: false },
  )

const earlierClaim = record({
  ClaimID: text,
  billDate: day('DD/MM/YYYY'),
  billAmount: amount,
  approvedAmount: amount,
  FilePath: list(record({ blobPath: text })),
})
export type EarlierMedicalClaim = Read<typeof earlierClaim>

/** The claimant's earlier dental claims; none unless this one is dental too. */
export const getPreviousDentalClaims = (claimID: string) =>
  microService.get('getPreviousDentalClaims', { claimID }, list(earlierClaim), orNone)

/** What `medicalApproval` is told; amounts have two decimals. */
export interface MedicalDecision extends Record<keyof Sanction, string> {
  Voucher: { Id: Id; approvedAmount: string; approverRemark: string }[]
  advanceAmountTaken: boolean
}
