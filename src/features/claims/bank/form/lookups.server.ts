import { type Day, writeDay } from '#base/days'
import { count, first, type Id, inside, map, number, type Read, record, text, yes } from '#server/read'
import { day } from '#server/readDates'
import { microService, orNone } from '#server/servers'
import { amount } from '#ui/money'
import type { ClaimYear } from '../../core/year'

const lostDevice = record({ requestNo: text, purchaseDate: day('DD/MM/YYYY'), amount, refNumber: text })
export type LostDevice = Read<typeof lostDevice>

/** The reimbursed device that a restoration makes good; nothing where there is none. */
export const getRestorationDetail = (question: {
  ServiceName?: number
  claimTypeID: string
  claimSubTypeID: string
}) => microService.post('getRestorationDetail', question, first(lostDevice), orNone)

/** What the bank credits to its P&L account for the device. */
export const FetchInsuranceEnquiry = (refNumber: string) =>
  microService.post(
    'FetchInsuranceEnquiry',
    { pfNumber: '', refNumber },
    map(first(record({ enquiryVal: amount })), row => row?.enquiryVal),
    orNone,
  )

/** Nothing where the country's currency has not been set up. */
export const getCurrencyDetails = (countryId: string) =>
  microService.post(
    'getCurrencyDetails',
    { countryId: Number(countryId) },
    first(record({ foreignCurrencyID: text, conversionRate: amount, roundDecimal: number })),
    { zeroIsNone: true },
  )

/** How many drafts the user has for a service, beside the claim in hand. */
export const getPendingDraftCountMobileIPAD = (claimTypeID: string, serviceID: string, claimID: Id) =>
  microService.get(
    'getPendingDraftCountMobileIPAD',
    { claimTypeID, serviceID, claimID: claimID || 0 },
    inside('draftCount', count),
    { zeroIsNone: true },
  )

export const getCombineEligibilityDetails = (claimTypeID: string, year: ClaimYear) =>
  microService.get(
    'getCombineEligibilityDetails',
    { claimTypeID, year },
    first(record({ totalEligibility: amount, remainingBalance: amount })),
    orNone,
  )

export const getQuotaAmountAMA = (claimTypeID: string) =>
  microService.get(
    'getQuotaAmountAMA',
    { claimTypeID },
    map(first(record({ quotaAmount: amount })), row => row?.quotaAmount),
    orNone,
  )

/** Records when the user last bought winter clothes, if ever, and tells whether the allowance can be claimed. */
export const getUpdatWinterAllowanceLastPurchaseDate = (claimTypeId: string, purchase: Day) =>
  microService.post(
    'updatWinterAllowanceLastPurchaseDate',
    { purchaseDate: writeDay(purchase, 'MM/DD/YYYY'), claimTypeId: Number(claimTypeId) },
    first(record({ IsAllowed: yes, Msg: text })),
  )
