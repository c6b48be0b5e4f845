import { id, map, named, type Read, record, rowsWith, text } from '#server/read'
import { day } from '#server/readDates'
import { microService, orNone } from '#server/servers'
import { amount } from '#ui/money'

const date = day('DD/MM/YYYY')

const recentClaim = record({
  claimRequestId: named('requestId', id),
  claimTypeId: text,
  claimTypeName: text,
  claimCode: text,
  subModuleCode: text,
  /** The servers have two names for a claim that was sent back. */
  approvalStatus: map(text, status => (status === 'Returned To Employee' ? 'Returned' : status)),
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

/** The user's claims of a calendar year, of one type or of all; pages count from 1. */
export const getTransactionDetails = (
  year: number,
  { page = 1, size = 100, claimTypeID }: { page?: number; size?: number; claimTypeID?: string } = {},
) =>
  microService.post(
    'getRecentClaims',
    {
      ApprovalStatus: '10',
      FromDate: `${year}-01-01`,
      ModuleCode: 'claim',
      PageIndex: String(page),
      PageSize: String(size),
      ToDate: `${year}-12-31`,
      XMLVariable1: '',
      claimTypeID,
    },
    rowsWith('claimRequestId', recentClaim),
    orNone,
  )
