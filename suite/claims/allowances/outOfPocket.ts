/*
 * Answers a person's list of out-of-pocket claims and the detail of one, and supplies sample
 * claims of both kinds. The two answers share one head, which reads the month and the kind from
 * the first voucher, so a claim is taken to hold one kind of day throughout. The samples are
 * reckoned from the company's own months instead of fixed dates, and outOfPocketOf also builds the
 * claim of this type that waits for an approver.
 */
import { addDays, type Day, dayOf, weekdayOf } from '#base/days'
import { type Company, nameOf, personOf } from '#suite/company'
import { samples } from '#suite/files'
import type { Answers } from '#suite/suite'
import { typeOf } from '../catalogue'
import { type Claim, claimFor, claimsOf, requestOfClaim, type SampleClaim, statusOf, totalOf } from '../store'
import { dayFirst, monthName, monthsAgo, storedFiles } from './common'
import { pfIndexOf } from './people'
import { allowanceIds } from './types'

export const files = samples('Approved-note.pdf', 'Attendance-sheet.pdf')

const typeId = allowanceIds.OutOfPocket
/**
 * Text, because it is compared strictly with a voucher's ClaimSubTypeID; it has to stay the same
 * number as the sub-type 15_701 in the claim types.
 */
const holidayId = '15701'

/**
 * A bare day is read as midnight UTC, so it is written out in UTC too. In a zone west of that the
 * name would be the one of the day before.
 */
const weekdayName = (day: Day) =>
  new Date(day).toLocaleDateString('en-GB', { weekday: 'long', timeZone: 'UTC' })

/**
 * A claim with no voucher, or with another sub-type first, counts as ExtendedHours.
 */
const headOf = (company: Company, claim: Claim) => ({
  ClaimID: Number(claim.id),
  Month: monthName(claim.vouchers[0]?.ClaimDate ?? ''),
  Kind: claim.vouchers[0]?.ClaimSubTypeID === holidayId ? 'Holiday' : 'ExtendedHours',
  Status: statusOf(company, claim),
  TotalAmount: totalOf(claim).toNumber(),
})

export const microService: Answers['microService'] = {
  // Newest first. The sort works in place, but on the array that filter has just made, so the
  // company's own order of claims is untouched.
  getOutOfPocketClaims: ({ company, person }) =>
    claimsOf(company)
      .filter(claim => claim.employee === person.code && claim.typeId === typeId)
      .sort((one, other) => other.created - one.created)
      .map(claim => headOf(company, claim)),

  getOutOfPocketClaimDetail(asking) {
    const { company, query } = asking
    const claim = claimFor(asking, query.claimID)
    const head = headOf(company, claim)
    const officer = personOf(company, 'H1001')
    // The payment date is reckoned from this day and not from the decision: an approved claim
    // filed on 3 March shows 10 March.
    const filed = dayOf(claim.created)
    return {
      ...head,
      ClaimTypeID: typeId,
      ClaimType: typeOf(company, typeId).name,
      EmployeeCode: claim.employee,
      EmployeeName: nameOf(personOf(company, claim.employee)),
      SubmittedDate: dayFirst(filed),
      PaymentDate: head.Status === 'Approved' ? dayFirst(addDays(filed, 7)) : null,
      ApproverRemarks: requestOfClaim(company, claim)?.decisionRemark ?? null,
      ApproverId: pfIndexOf(officer),
      ManagerName: nameOf(officer),
      ManagerDesignation: officer.designation,
      Days: claim.vouchers.map(
        ({ ClaimDate = '', InTime, OutTime, Duration, ClaimAmount, ExceptionReason = null }) => ({
          ClaimDate: dayFirst(ClaimDate),
          Day: weekdayName(ClaimDate),
          InTime,
          OutTime,
          Duration,
          Amount: Number(ClaimAmount),
          ExceptionReason,
        }),
      ),
      ApprovedNote: storedFiles(claim.details.ApprovedNote),
      FilePath: storedFiles(claim.details.FilePath),
    }
  },
}

/** The lines and the files of a sample: two Sundays, or two long Mondays, of the month so many ago. */
export function outOfPocketOf(
  company: Company,
  ago: number,
  isHoliday: boolean,
): Pick<SampleClaim, 'typeId' | 'vouchers' | 'details'> {
  const first = monthsAgo(company, ago)
  // Days up to the next Sunday, none if the first day is one, and one more for a Monday. From a
  // Wednesday that is (7 - 3) % 7 = 4, or 5. The offset is 7 at most, so the second line, 14 days
  // later, lies no more than 21 days after the first day.
  const day = addDays(first, ((7 - weekdayOf(first)) % 7) + (isHoliday ? 0 : 1))
  // Duration is written out, not reckoned: 10:00 to 16:30 makes 06:30, so whoever changes a time
  // has to change it as well.
  const line = isHoliday
    ? {
        ClaimSubTypeID: holidayId,
        InTime: '10:00',
        OutTime: '16:30',
        Duration: '06:30',
        ClaimAmount: '1200.00',
      }
    : { ClaimSubTypeID: '15702', InTime: '09:45', OutTime: '21:15', Duration: '11:30', ClaimAmount: '450.00' }
  return {
    typeId,
    vouchers: [
      { ...line, ClaimDate: day },
      { ...line, ClaimDate: addDays(day, 14), ExceptionReason: 'The punch machine was out of order.' },
    ],
    details: { FilePath: 'Attendance-sheet.pdf', ApprovedNote: isHoliday ? 'Approved-note.pdf' : undefined },
  }
}

/**
 * Filed 140 and 110 days ago for the months six and five back, so each filing comes after the days
 * it claims.
 */
export const claims: Answers['claims'] = company => [
  {
    id: '831',
    employee: 'E1001',
    status: 'Approved',
    daysAgo: 140,
    decisionRemark: 'For the half-yearly closing.',
    ...outOfPocketOf(company, 6, true),
  },
  { id: '832', employee: 'E1001', status: 'Approved', daysAgo: 110, ...outOfPocketOf(company, 5, false) },
]
