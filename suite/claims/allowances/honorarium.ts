/*
 * Handles course honoraria in two steps: a request for approval that carries no money, then a
 * claim for the amounts. Both are filed as claims of different types, and both get the reasons
 * against them from the course rules before anything is filed. The details keep the course id,
 * from which name, limits and remarks are looked up again on reading. Dates are turned into stored
 * days on saving and back into day-first text on reading.
 */
import { addDays } from '#base/days'
import type { Company } from '#suite/company'
import { samples } from '#suite/files'
import { inPart } from '#suite/sent'
import { type Answers, type Asking, refuse } from '#suite/suite'
import { sum } from '#ui/money'
import { takeRequestId, withDates } from '../saving'
import {
  type Claim,
  claimantOf,
  claimFor,
  fileClaim,
  requestOfClaim,
  type SampleClaim,
  statusOf,
  yearOf,
} from '../store'
import {
  dayFirst,
  decrypted,
  monthId,
  monthName,
  monthsAgo,
  readDay,
  standingClaims,
  storedFiles,
  todayIn,
} from './common'
import {
  approvingAuthority,
  type Course,
  courseOf,
  examMonths,
  maintenanceYears,
  whyNotClaimed,
  whyNotRequested,
} from './courses'
import { allowanceIds, courseDisclaimers } from './types'

/**
 * The paid sample names this file in its FilePath, so the two names must stay the same.
 */
export const files = samples('Course-receipt.pdf')

/** A request claims no money. */
export const requestLine = (ClaimDate: string) => ({ ClaimSubTypeID: '15501', ClaimDate, ClaimAmount: '0' })

/** The month or the year that is asked for; nothing for a renewal. */
function periodOf(asking: Asking, course: Course) {
  // MonthID holds a year for a course of type 5 and the id of a month for type 1. Either must be
  // among those on offer. What is kept is text: the year as it is, or the name of the month.
  const asked = Number(asking.body.MonthID)
  if (course.type === 5)
    return maintenanceYears(asking, course).includes(asked)
      ? String(asked)
      : refuse('This year cannot be requested.')
  if (course.type !== 1) return undefined
  return monthName(
    examMonths(asking.company).find(month => monthId(month) === asked) ??
      refuse('This month cannot be requested.'),
  )
}

function saveRequest(asking: Asking) {
  const { company, person, body } = asking
  takeRequestId(asking, body.ClaimRequestID)
  const course = courseOf(body.CourseId)
  const refusal = whyNotRequested(asking, course)
  // Nothing is filed while there is a reason against the request; periodOf below can still refuse
  // as well.
  if (refusal) refuse(refusal)
  const details = {
    CourseId: course.id,
    period: periodOf(asking, course),
    RenewalDate: body.dateofrenewal ? readDay(body.dateofrenewal) : undefined,
  }
  // The line of zero lets a request go through fileClaim like a claim for money.
  const vouchers = [requestLine(todayIn(company))]
  const { id } = fileClaim(company, person, {
    typeId: allowanceIds.HonorariumRequest,
    vouchers,
    isSubmit: true,
    details,
  })
  return { table1: [{ Message: `Your request has been submitted. Claim Id: ${id}` }] }
}

function saveClaim(asking: Asking) {
  const { company, person, body } = asking
  takeRequestId(asking, body.ClaimRequestID)
  const course = courseOf(body.CourseId)
  const total = sum([body.HonorariumAmount, body.CourseFee, body.ExpensesOnBooks])
  // The first reason that applies is the one shown. The parts must add up: 2000 and 5500 need a
  // total of 7500. A course without an honorarium has a limit of 0, so any amount above that is
  // refused. A fee above the limit passes if ActualCourseAmount is given. A receipt is needed each
  // time, a bond file only where the course has a bond.
  const refusal =
    whyNotClaimed(asking, course) ||
    (!total.eq(body.TotalAppliedAmount) && 'The total is not the sum of the amounts.') ||
    (sum([body.HonorariumAmount]).gt(course.honorarium ?? 0) &&
      'The honorarium is above that of the course.') ||
    (sum([body.CourseFee]).gt(course.most) &&
      !body.ActualCourseAmount &&
      'The fee is above the limit of the course.') ||
    ((!body.FilePath || (course.bond && !body.BondFilePath)) && 'A document is missing.')
  if (refusal) refuse(refusal)
  // The line takes the receipt number as its BillNo and the total as both of its amounts;
  // getHonorariumClaimDetail turns these names back.
  const { ReceiptNo: BillNo, FilePath, TotalAppliedAmount: ClaimAmount } = body
  const line = {
    ClaimSubTypeID: '15601',
    ClaimDate: todayIn(company),
    BillNo,
    FilePath,
    BillAmount: ClaimAmount,
    ClaimAmount,
  }
  // The body is kept with its dates read, so that the detail can later be answered from it, the
  // bond file and the disclaimer notes included.
  const details = withDates(body, readDay)
  fileClaim(company, person, { typeId: allowanceIds.Honorarium, vouchers: [line], isSubmit: true, details })
  return { table1: null }
}

/**
 * Shared by the details of a request and of a claim. Approver2Show is true only while the request
 * is pending and has at least one approval; without a request it is false.
 */
function aboutCourse(company: Company, claim: Claim) {
  const course = courseOf(claim.details.CourseId)
  const request = requestOfClaim(company, claim)
  return {
    ClaimTypeID: claim.typeId,
    EmployeeCode: claim.employee,
    Type: course.type,
    CourseName: course.name,
    CONDUCTED_BY: course.by,
    APPROVING_AUTH: approvingAuthority,
    Note: course.remarks ?? null,
    MaxAmount: course.most,
    Approver2Show: request?.status === 'Pending' && request.approvals > 0,
    ApproverRemarks: request?.decisionRemark ?? null,
  }
}

export const microService: Answers['microService'] = {
  save_honorarium_request: asking => saveRequest(decrypted(asking)),
  save_honorarium_claim: asking => saveClaim(decrypted(asking)),

  getHonorariumClaimRequestDetail(asking) {
    const claim = claimFor(asking, asking.body.claimId)
    const { period = null, RenewalDate } = claim.details
    return [{ ...aboutCourse(asking.company, claim), Period: period, RenewalDate: dayFirst(RenewalDate) }]
  },

  getHonorariumClaimDetail(asking) {
    const claim = claimFor(asking, asking.body.claimId)
    const [line] = claim.vouchers
    // The order of the spreads matters: what is worked out from the course and the line replaces
    // stored fields of the same name. FilePath, for one, would otherwise go out as it was sent.
    return inPart([
      {
        ...withDates(claim.details as Record<string, string>, date => dayFirst(date) ?? ''),
        ...aboutCourse(asking.company, claim),
        ReceiptNo: line?.BillNo,
        Total: Number(line?.ClaimAmount),
        FilePath: storedFiles(line?.FilePath),
        BondFilePath: storedFiles(claim.details.BondFilePath),
        IsDisclaimercheck: 1,
        disclaimerNotes: claim.details.disclaimerNotes ?? courseDisclaimers,
      },
    ])
  },

  getHonorariumHistory({ company, person, query }) {
    const { code } = claimantOf(company, person, query.employeeCode)
    // Requests have a type of their own and stay out of the history; so do claims not yet
    // approved.
    return standingClaims(company, code, allowanceIds.Honorarium)
      .filter(claim => statusOf(company, claim) === 'Approved')
      .map(({ details }) => {
        // The one stored DateOfExam is shown as the course renewal for type 2 and as the
        // membership renewal for type 3. For other types both are null.
        const { name, by, type } = courseOf(details.CourseId)
        return {
          CourseName: name,
          Institute: by,
          CompletionDate: dayFirst(details.PassingDate),
          CourseRenewalDate: type === 2 ? dayFirst(details.DateOfExam) : null,
          MembershipRenewalDate: type === 3 ? dayFirst(details.DateOfExam) : null,
        }
      })
  },
}

export const claims: Answers['claims'] = company => {
  const ago = (days: number) => addDays(todayIn(company), -days)
  // The line is dated on the day the request was made, as saveRequest does with today.
  const granted = (id: number, daysAgo: number, details: object): SampleClaim => ({
    id: String(id),
    employee: 'E1001',
    typeId: allowanceIds.HonorariumRequest,
    status: 'Approved',
    daysAgo,
    vouchers: [requestLine(ago(daysAgo))],
    details: { ...details },
  })
  const paid = {
    ClaimSubTypeID: '15601',
    ClaimDate: ago(200),
    BillNo: 'AML-2207',
    FilePath: 'Course-receipt.pdf',
  }
  // The first four requests have no claim among these samples. The fifth, for course 22, was made
  // 240 days ago and claimed 200 days ago, with 2000 and 5500 making up the 7500.
  return [
    granted(821, 170, { CourseId: 12, period: monthName(monthsAgo(company, 2)) }),
    granted(822, 172, { CourseId: 21, RenewalDate: ago(30) }),
    granted(823, 174, { CourseId: 31 }),
    granted(824, 176, { CourseId: 51, period: String(yearOf(company) - 1) }),
    granted(825, 240, { CourseId: 22, RenewalDate: ago(215) }),
    {
      id: '826',
      employee: 'E1001',
      typeId: allowanceIds.Honorarium,
      status: 'Approved',
      daysAgo: 200,
      vouchers: [{ ...paid, BillAmount: '7500.00', ClaimAmount: '7500.00' }],
      details: {
        CourseId: 22,
        DateOfExam: ago(215),
        PassingDate: ago(210),
        DateOfFeesPaid: ago(214),
        HonorariumAmount: '2000.00',
        CourseFee: '5500.00',
      },
    },
  ]
}
