/*
 * Lists the courses an employee can request or claim an honorarium for, with the reason when one
 * is not open. The state isn't stored with the course: it is worked out from the person's standing
 * claims, where an HonorariumRequest asks for a course and an Honorarium claims it.
 * whyNotRequested and whyNotClaimed return a refusal text or undefined, and courseRow turns that
 * into IsApplicable and AlertMsg. Maintenance courses are counted by year instead.
 */
import { addMonths, endOfMonth, writeDay } from '#base/days'
import { firstDayOf } from '#suite/calendar'
import type { Company } from '#suite/company'
import { type Answers, type Asking, refuse } from '#suite/suite'
import { type Claim, statusOf, yearOf } from '../store'
import { dayFirst, monthId, monthName, monthsAgo, standingClaims } from './common'
import { allowanceIds } from './types'

export interface Course {
  id: number
  /** 1 new, 2 renewal of its fee, 3 renewal of a membership, 5 maintenance. */
  type: number
  name: string
  by: string | null
  honorarium: number | null
  /**
   * The upper limit, sent out as MaxAmount.
   */
  most: number
  gst?: number
  /**
   * A missing bond goes out as 0, while a missing GST amount goes out as null.
   */
  bond?: number
  remarks?: string
  /** The bank has the day on which it was passed. */
  hasPassingDate?: boolean
  /** Why nobody can take it. */
  closed?: string
  /** No year of its maintenance is left. */
  isUsedUp?: boolean
}

const institute = 'Institute of Banking Studies'

const courses: Course[] = [
  { id: 11, type: 1, name: 'Certified Credit Analyst', by: institute, honorarium: 5000, most: 12_000 },
  {
    id: 12,
    type: 1,
    name: 'Diploma in Treasury',
    by: 'School of Finance, Pune',
    honorarium: 15_000,
    most: 40_000,
    gst: 7200,
    bond: 100_000,
    remarks: 'This course needs a bond of two years.',
  },
  {
    id: 13,
    type: 1,
    name: 'Certificate in Microfinance',
    by: null,
    honorarium: 3000,
    most: 5000,
    closed: 'This course is no longer recognised by the bank.',
  },
  {
    id: 21,
    type: 2,
    name: 'Information Systems Auditor',
    by: 'Systems Audit Council',
    honorarium: 2000,
    most: 8000,
    hasPassingDate: true,
  },
  { id: 22, type: 2, name: 'Anti-Money Laundering Specialist', by: institute, honorarium: 2000, most: 6000 },
  {
    id: 31,
    type: 3,
    name: 'Society of Cost Accountants',
    by: 'Society of Cost Accountants',
    honorarium: 1000,
    most: 3000,
  },
  {
    id: 32,
    type: 3,
    name: 'Guild of Risk Managers',
    by: 'Guild of Risk Managers',
    honorarium: null,
    most: 4500,
  },
  {
    id: 51,
    type: 5,
    name: 'Chartered Wealth Planner',
    by: 'Wealth Planning Board',
    honorarium: 1000,
    most: 7000,
  },
  {
    id: 52,
    type: 5,
    name: 'Certified Fraud Examiner',
    by: 'Systems Audit Council',
    honorarium: 1000,
    most: 9000,
    isUsedUp: true,
  },
]

/**
 * Accepts the id as text or number and refuses an unknown one, so callers always get a course.
 */
export const courseOf = (id: unknown) =>
  courses.find(course => course.id === Number(id)) ?? refuse('This course does not exist.')

export const approvingAuthority = 'HR Manager'

/**
 * Rejected and cancelled claims are already left out by standingClaims, so they neither block a
 * new request nor use up a grant.
 */
const claimsFor = ({ company, person }: Asking, typeId: number, course: Course) =>
  standingClaims(company, person.code, typeId).filter(({ details }) => Number(details.CourseId) === course.id)

const approvedRequests = (asking: Asking, course: Course) =>
  claimsFor(asking, allowanceIds.HonorariumRequest, course).filter(
    claim => statusOf(asking.company, claim) === 'Approved',
  )

/** The approved request that hasn't been claimed yet. */
const grantOf = (asking: Asking, course: Course): Claim | undefined =>
  approvedRequests(asking, course)[claimsFor(asking, allowanceIds.Honorarium, course).length]

export function whyNotRequested(asking: Asking, course: Course) {
  const isPending = (claim: Claim) => statusOf(asking.company, claim) === 'Pending'
  // Type 5 is exempt because its requests are for single years: one waiting for this year must not
  // block the next.
  const waits = course.type !== 5 && claimsFor(asking, allowanceIds.HonorariumRequest, course).some(isPending)
  return course.closed ?? (waits ? 'Your request for this course is still waiting for approval.' : undefined)
}

/**
 * grantOf uses the number of claims as an index into the approved requests. With two approved and
 * one claimed it finds the second; with two claimed it finds none, and the course counts as
 * claimed.
 */
export const whyNotClaimed = (asking: Asking, course: Course) =>
  course.closed ?? (grantOf(asking, course) ? undefined : 'You have claimed this course already.')

/** This month and the five after it. */
export const examMonths = (company: Company) =>
  [0, -1, -2, -3, -4, -5].map(count => monthsAgo(company, count))

export function maintenanceYears(asking: Asking, course: Course) {
  // A pending request takes its year just as an approved one does; a rejected one gives it back.
  const taken = claimsFor(asking, allowanceIds.HonorariumRequest, course).map(({ details }) =>
    Number(details.period),
  )
  const year = yearOf(asking.company)
  // If the current year is 2024 and 2024 is taken, 2023 and 2025 remain.
  return course.isUsedUp ? [] : [year - 1, year, year + 1].filter(one => !taken.includes(one))
}

function courseRow(asking: Asking, course: Course, refusal?: string) {
  // The passing date is worked out, not stored: nine months before the day that firstDayOf gives.
  const passed = addMonths(firstDayOf(asking.company), -9)
  return {
    CourseId: course.id,
    CourseName: course.name,
    Type: course.type,
    HonorariumAmount: course.honorarium,
    MaxAmount: course.most,
    GSTAmount: course.gst ?? null,
    BondAmount: course.bond ?? 0,
    REMARKS: course.remarks ?? null,
    CONDUCTED_BY: course.by,
    APPROVING_AUTH: approvingAuthority,
    IsApplicable: !refusal,
    AlertMsg: refusal ?? null,
    Passing_date: course.hasPassingDate ? writeDay(passed, 'YYYY-MM-DDT00:00:00') : null,
    YearId: course.type === 5 ? Number(grantOf(asking, course)?.details.period) || null : null,
  }
}

/**
 * IsRequest switches both the filter and the refusal: a request shows closed courses too, with
 * their reason, while a claim needs at least one approved request for the course to appear.
 */
export const microService: Answers['microService'] = {
  /** For a request every course; for a claim those that the person was granted. */
  bindCourseMaster(asking) {
    const { Type, IsRequest } = asking.query
    return courses
      .filter(
        course => course.type === Number(Type) && (IsRequest || approvedRequests(asking, course).length),
      )
      .map(course => courseRow(asking, course, (IsRequest ? whyNotRequested : whyNotClaimed)(asking, course)))
  },

  // The ids run on over the turn of the year: December 2024 is 24300 and January 2025 is 24301.
  bindMonthYearHonorarium: ({ company }) =>
    examMonths(company).map(month => ({
      MonthID: monthId(month),
      Month: monthName(month),
      STARTDATE: dayFirst(month),
      ENDDATE: dayFirst(endOfMonth(month)),
      dateofrenewal: null,
    })),

  bindYearHonorarium(asking) {
    const years = maintenanceYears(asking, courseOf(asking.query.CourseId))
    // An empty list is answered with a refusal, which covers a used-up course as well as one whose
    // three years are all taken.
    return years.length ? years.map(Year => ({ Year })) : refuse('No record found.')
  },
}
