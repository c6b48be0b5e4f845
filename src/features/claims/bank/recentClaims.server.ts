import { financialYear } from '#base/days'
import { id, isSameId, named, type Read, record, rowsWith, shownText, text } from '#server/read'
import { day } from '#server/readDates'
import { microService, orNone } from '#server/servers'
import { amount } from '#ui/money'
import { claimStatus } from '../core/status'

const date = day('DD/MM/YYYY')

const recentClaim = record({
  claimRequestId: named('requestId', id),
  claimTypeId: text,
  claimTypeName: shownText,
  claimCode: text,
  subModuleCode: text,
  approvalStatus: claimStatus,
  whenEntered: date,
  /** A day of the month that the claim is for. */
  month: date,
  appliedAmount: amount,
  /** Why it was returned, rejected or cancelled. */
  remarks: text,
})
export type RecentClaim = Read<typeof recentClaim>

/** The claims are listed by the phone's calendar year. */
export const calendarYear = () => new Date().getFullYear()

/** Where the list of a year begins: until March this year's goes back to April, where the running claim year began. */
export const firstListed = (year: number) => [`${year}-01-01`, financialYear().first].sort()[0]!

interface Part {
  page?: number
  size?: number
  claimTypeID?: string
  /** Whose claims they are, where that isn't the user. */
  claimant?: string
}

/** The claims of a year, of one type or of all; pages count from 1. */
export const getTransactionDetails = (
  year: number,
  { page = 1, size = 100, claimTypeID, claimant: EmployeeCode }: Part = {},
) =>
  microService.post(
    'getRecentClaims',
    {
      ApprovalStatus: '10',
      FromDate: firstListed(year),
      ModuleCode: 'claim',
      PageIndex: String(page),
      PageSize: String(size),
      ToDate: `${year}-12-31`,
      XMLVariable1: '',
      claimTypeID,
      EmployeeCode,
    },
    rowsWith('claimRequestId', recentClaim),
    orNone,
  )

/** One of the user's claims of this year or the last. */
export async function findRecentClaim(claimId: string) {
  const years = [calendarYear(), calendarYear() - 1]
  const claims = await Promise.all(years.map(year => getTransactionDetails(year)))
  return claims.flat().find(({ claimRequestId }) => isSameId(claimRequestId, claimId))
}
