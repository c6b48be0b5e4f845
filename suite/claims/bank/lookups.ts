/*
 * Answers the small questions that the bank form asks while it is being filled in: whether a date
 * is barred, what balance is left, whether a GST number is known, which drafts are waiting, and
 * what a restoration or a foreign currency is worth. Balances go through `balance` and searches
 * among the person's own claims through `ownClaims`, both for the person who asks. A restoration
 * takes two steps: `getRestorationDetail` gives a reference made from a claim id, and
 * `FetchInsuranceEnquiry` reads that id back.
 */
import { addMonths, financialYear, writeDay } from '#base/days'
import { day } from '#server/readDates'
import { todayOf } from '#suite/calendar'
import { type Answers, type Asking, refuse } from '#suite/suite'
import { typeOf } from '../catalogue'
import { balanceOf, claimFor, claimsOf, statusOf, yearOf } from '../store'
import { codeIds } from './codeTypes'
import { countries } from './lists'
import { barOf } from './people'

/** The reimbursement that each restoration makes good. */
const restored: Record<string, number | undefined> = {
  MobileRestoration: codeIds.MobileReimbursement,
  IpadRestoration: codeIds.IpadReimbursement,
  LaptopRestoration: codeIds.LaptopReimbursement,
}

/** The person's claims of a type in one status; of one service where that is given. */
const ownClaims = ({ company, person }: Asking, typeId: unknown, status: string, service?: unknown) =>
  claimsOf(company).filter(
    claim =>
      claim.employee === person.code &&
      claim.typeId === Number(typeId) &&
      statusOf(company, claim) === status &&
      (service === undefined || claim.vouchers[0]?.ServiceName === String(service)),
  )

const balance = ({ company, person }: Asking, typeId: unknown, year: number) =>
  balanceOf(company, person.code, typeOf(company, typeId), year)

export const microService: Answers['microService'] = {
  /** For a restoration it always names that outcome: the form knows whether there is something to restore. */
  getExceptionalValidation(asking) {
    const { code } = typeOf(asking.company, asking.body.claimTypeId)
    const date = day('MM/DD/YYYY')(asking.body.date) ?? refuse('This is no date.')
    const nothingToRestore = { outcome: 'Restoration', message: 'You have no reimbursed device to restore.' }
    // A bar on the date comes first, so the restoration outcome is given only when the date itself
    // is allowed.
    return barOf(asking, date) ?? (restored[code] ? nothingToRestore : { outcome: null, message: null })
  },

  getEligibilitybyPurchaseDate(asking) {
    const date = day('YYYY-MM-DD')(asking.body.date) ?? refuse('This is no date.')
    // The year comes from the purchase date and not from today, so a device bought last year is
    // measured against last year's balance.
    const { left } = balance(asking, asking.body.claimTypeId, financialYear(date).year)
    return { result: { DenotionFigure: left.toFixed(2) } }
  },

  getCombineEligibilityDetails(asking) {
    const { eligible, left } = balance(
      asking,
      asking.query.claimTypeID,
      yearOf(asking.company, asking.query.year),
    )
    return { totalEligibility: eligible.toNumber(), remainingBalance: left.toNumber() }
  },

  getQuotaAmountAMA(asking) {
    const { eligible } = balance(asking, asking.query.claimTypeID, yearOf(asking.company))
    return [{ quotaAmount: eligible.toNumber() }]
  },

  /** The tax office knows every whole number but those that end with a 0. */
  verifyGst: ({ body }) => ({
    value: {
      response_Status: /^\d{2}[A-Z]{5}\d{4}[A-Z][1-9A-Z]Z[1-9A-Z]$/i.test(body.gsT_REG_NO) ? '0' : '1',
    },
  }),

  getPendingDraftCountMobileIPAD(asking) {
    const { claimTypeID, serviceID, claimID } = asking.query
    const drafts = ownClaims(asking, claimTypeID, 'Draft', serviceID)
    // The draft that is open in the form does not count against itself. Without a `claimID` all
    // the drafts found are counted.
    return { draftCount: drafts.filter(({ id }) => id !== claimID).length }
  },

  getRestorationDetail(asking) {
    const { claimTypeID, ServiceName } = asking.body
    // A type that is no restoration gives undefined here, which becomes NaN in `ownClaims` and
    // matches no claim, so the answer is an empty list.
    const typeId = restored[typeOf(asking.company, claimTypeID).code]
    // Gives at most one row, from the last match in the store's order. Sample claim 622 would give
    // 38,000 as the amount and INS-622 as the reference, and the enquiry below then answers
    // 19,000.
    return ownClaims(asking, typeId, 'Approved', ServiceName)
      .slice(-1)
      .map(({ id, vouchers: [device] }) => ({
        requestNo: Number(id),
        purchaseDate: writeDay(device?.ClaimDate, 'DD/MM/YYYY'),
        amount: Number(device?.PayableAmount),
        refNumber: `INS-${id}`,
      }))
  },

  /** A lost device stands in the books with half of its price. */
  FetchInsuranceEnquiry(asking) {
    const [device] = claimFor(asking, String(asking.body.refNumber).replace('INS-', '')).vouchers
    return { enquiryVal: Number(device?.PayableAmount) / 2 }
  },

  // An unknown country is refused in the same way as one without a currency, such as Bhutan.
  getCurrencyDetails: ({ body }) =>
    countries.find(({ id }) => id === Number(body.countryId))?.currency ?? refuse('No currency is set up.'),

  updatWinterAllowanceLastPurchaseDate({ company, person, body }) {
    // Without a purchase date only the place of posting is checked; a date that cannot be read is
    // refused.
    const bought = body.purchaseDate && (day('MM/DD/YYYY')(body.purchaseDate) ?? refuse('This is no date.'))
    // The first reason that holds is the one shown. The day exactly 24 months on is still refused:
    // bought on 2023-05-10, the allowance opens on 2025-05-11.
    const refusal =
      (person.code === 'E1005' && 'The winter allowance is not paid at your place of posting.') ||
      (bought &&
        addMonths(bought, 24) >= todayOf(company) &&
        'Two years have not passed since your last purchase.')
    return [{ IsAllowed: !refusal, Msg: refusal || null }]
  },
}
