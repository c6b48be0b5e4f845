/*
 * Serves a monthly allowance with a fixed limit per scale, from the choice of a month to the
 * history of what was paid. A month travels as the text of its first day, so months are compared
 * as strings, and claims keep it in their details. The list of months shown to the employee is
 * built by the same function that the saving code asks, so the screen and the refusals agree.
 * Saving runs its checks before it files, and a refusal on the way leaves this code's claim
 * unfiled. The samples at the end are built from the same scales.
 */
import { getMonthName } from '#base/dates'
import { type Day, endOfMonth, startOfMonth } from '#base/days'
import { firstDayOf } from '#suite/calendar'
import { type Company, findPerson, nameOf, personInCare, personOf } from '#suite/company'
import { type Answers, type Asking, good, Refusal, refuse } from '#suite/suite'
import { sum } from '#ui/money'
import { refuseIfBarred } from '../bank/people'
import { subTypeOf, typeOf } from '../catalogue'
import { masterLists } from '../masters'
import { vouchersOf } from '../saving'
import {
  claimFor,
  fileClaim,
  requestOfClaim,
  type SampleClaim,
  type Status,
  statusOf,
  totalOf,
} from '../store'
import {
  dayFirst,
  decrypted,
  lastMonths,
  monthId,
  monthName,
  monthsAgo,
  readDay,
  standingClaims,
  storedFiles,
  submitted,
} from './common'
import { allowanceIds } from './types'

const typeId = allowanceIds.Entertainment
const monthlyId = 15_301
const role = { MajorRoleID: 7, MajorRoleName: 'Branch Operations', AnnualEligibility: 24_000 }

/**
 * The limit in monthly is used by the eligibility reply, the check on saving and the samples.
 * Claims store the scaleID, so a scale that is removed makes the detail of its old claims refuse.
 */
const scales = [
  { scaleID: 1, ScaleName: 'Scale I', ScaleType: 'Current', monthly: 2000 },
  { scaleID: 2, ScaleName: 'Scale II (higher)', ScaleType: 'Higher', monthly: 2750 },
]

/**
 * The id may come as text or as a number: '2' and 2 find the same scale. A missing id becomes NaN,
 * which equals nothing, and is refused.
 */
const scaleOf = (id: unknown) =>
  scales.find(({ scaleID }) => scaleID === Number(id)) ?? refuse('This scale does not exist.')

function managerOf(company: Company, code: string) {
  const manager = findPerson(company, personOf(company, code).manager)
  return manager ? nameOf(manager) : null
}

/**
 * A status without an entry here, such as Approved, holds up no later month. Each text ends a
 * sentence that monthRows begins with the name of the month.
 */
const inTheWay: Partial<Record<Status, string>> = {
  Pending: 'is still waiting for approval.',
  Returned: 'was returned. Please send it again first.',
  Draft: 'is still a draft. Please send it first.',
}

/** The last five months. One with a claim, a draft too, is taken, and the later ones wait until that is decided. */
function monthRows({ company, person }: Asking, year?: string) {
  const claims = standingClaims(company, person.code, typeId)
  return lastMonths(company, 5, year).map(month => {
    // Days as YYYY-MM-DD text sort by time, so the comparison needs no dates. It is strict: a
    // draft for 2024-03-01 holds up April and later, but not March itself.
    const pending = claims.find(
      claim => String(claim.details.month) < month && inTheWay[statusOf(company, claim)],
    )
    return {
      ID: monthId(month),
      Month: monthName(month),
      Date: dayFirst(month),
      IsApplicable: !claims.some(({ details }) => details.month === month),
      IsPendingPreviousClaim: !!pending,
      Message: pending
        ? `Your claim for ${monthName(pending.details.month as Day)} ${inTheWay[statusOf(company, pending)]}`
        : null,
    }
  })
}

function save(asking: Asking) {
  const { company, person, body } = asking
  const vouchers = vouchersOf(asking)
  // Any day of the month will do: 2024-03-17 becomes 2024-03-01, the form in which the claims and
  // the rows hold their months.
  const month = startOfMonth(readDay(body.date))
  const rows = monthRows(asking)
  const row = rows.find(({ ID }) => ID === monthId(month))
  // Just the text '1' submits; any other value, the number 1 included, saves a draft.
  const isSubmit = body.IsSubmit === '1'
  // A ClaimID that is missing, empty or 0 means a new claim.
  const former = Number(body.ClaimID) ? claimFor(asking, body.ClaimID) : undefined
  subTypeOf(typeOf(company, typeId), body.ClaimSubTypeID)
  refuseIfBarred(asking, month)
  if (person.code === 'E1005') refuse('You are not eligible for this claim type.')
  // A claim that is sent again already takes its own month, so its row is not applicable; it must
  // merely stay in that month. A new claim needs an open row, and a month outside the five has no
  // row at all.
  if (former ? former.details.month !== month : !row?.IsApplicable)
    refuse(`${monthName(month)} cannot be claimed.`)
  // Months are claimed in order. This counts on neighbouring months having ids one apart; the
  // oldest month listed has no row before it and passes.
  if (!former && rows.some(({ ID, IsApplicable }) => IsApplicable && ID === monthId(month) - 1))
    refuse('The month before has not been claimed.')
  // An undecided earlier claim stops a submission but not a draft.
  if (isSubmit && row?.Message) refuse(row.Message)
  // The limit itself is allowed: on scale 2, a total of 2750 passes and 2750.01 is refused.
  if (totalOf({ vouchers }).gt(scaleOf(body.scaleID).monthly))
    refuse('The amount is above your eligibility for the month.')
  const details = { month, scaleID: Number(body.scaleID) }
  const claim = fileClaim(company, person, { typeId, vouchers, isSubmit, claimId: body.ClaimID, details })
  return isSubmit ? submitted(claim) : `Your claim has been saved as a draft. Claim Id: ${claim.id}`
}

export const microService: Answers['microService'] = {
  getBindEntertainmentMonth: asking => monthRows(asking, asking.query.year),

  // The monthly limits are taken off the scales here; getEntertainmentEligibilityAmount gives the
  // limit for the one chosen.
  getEntertainmentMajorRole: ({ company, person }) => ({
    ...role,
    ReportingManagerName: managerOf(company, person.code),
    Scales: scales.map(({ monthly: _, ...scale }) => scale),
  }),

  getEntertainmentEligibilityAmount({ body }) {
    const { monthly, ScaleName } = scaleOf(body.scaleID)
    // A tour is paid by its bills.
    const due = Number(body.claimSubTypeID) === monthlyId ? monthly : null
    return [{ billAmount: due, claimAmount: due, payableScale: ScaleName }]
  },

  // A list is chosen by the number 1 under its key, not the text '1'. The chosen lists come back
  // as one, and Master tells the rows apart.
  fillAllDropDowns: ({ body }) =>
    Object.entries(masterLists)
      .filter(([flag]) => body[flag] === 1)
      .flatMap(([Master, list]) => list.map(({ id, name }) => ({ Master, ID: id, Description: name }))),

  /** It refuses within a good reply, whose own message says that all went well. */
  submit_entertainment_data(asking) {
    try {
      const success = save(decrypted(asking))
      return good([{ error: null, success }], { message: success })
    } catch (error) {
      // Only a refusal becomes a reply; other errors go on to the caller. Decrypting lies within
      // the try too, so a refusal there is answered in the same way.
      if (!(error instanceof Refusal)) throw error
      return good([{ error: error.message, success: null }], { message: 'Success' })
    }
  },

  bindEntertainmentHistoryDetails({ company, person, query }) {
    const { code } = personInCare(company, person, query.employeeCode)
    // The parts are cut from the text of the day: 2024-02-01 gives 2024 and month 2, and its last
    // day, 2024-02-29, gives 29 days. The difference is taken in money amounts, not in floating
    // point.
    const row = (month: Day, MajorRole: string | null, claimed: number, paid: number) => ({
      Year: Number(month.slice(0, 4)),
      Month: getMonthName(Number(month.slice(5, 7))),
      MajorRole,
      NoOfDays: Number(endOfMonth(month).slice(8)),
      PaidAmount: paid,
      ActualAmount: claimed,
      DifferenceAmount: sum([claimed]).minus(paid).toNumber(),
    })
    const approved = standingClaims(company, code, typeId).filter(
      claim => statusOf(company, claim) === 'Approved',
    )
    // The claimed amount is that of the first voucher, the paid one the total of the claim. The
    // last row is added for whoever is asked about: 2000 claimed and 1800 paid, so a difference of
    // 200.
    return [
      ...approved.map(claim =>
        row(
          claim.details.month as Day,
          role.MajorRoleName,
          Number(claim.vouchers[0]?.ClaimAmount),
          totalOf(claim).toNumber(),
        ),
      ),
      // From before the claims were filed here.
      row(startOfMonth(firstDayOf(company), -14), null, 2000, 1800),
    ]
  },

  getEntertainmentClaimDetail(asking) {
    const { company, query } = asking
    const claim = claimFor(asking, query.claimID)
    const { month, scaleID } = claim.details
    const [line] = claim.vouchers
    return {
      Month: monthName(month as Day),
      Date: dayFirst(month),
      scaleID,
      MajorRole: role.MajorRoleName,
      AnnualEligibility: role.AnnualEligibility,
      billAmount: Number(line?.BillAmount),
      claimAmount: Number(line?.ClaimAmount),
      payableScale: scaleOf(scaleID).ScaleName,
      ApproverName: managerOf(company, claim.employee),
      ApproverRemarks: requestOfClaim(company, claim)?.decisionRemark ?? null,
      FilePath: storedFiles(line?.FilePath),
    }
  },
}

/** The line and the details of a sample for the month so many ago. */
export function entertainmentOf(
  company: Company,
  ago: number,
  scaleID = 1,
): Pick<SampleClaim, 'typeId' | 'vouchers' | 'details'> {
  // One month serves as both the voucher's date and the month in the details, so the two cannot
  // differ.
  const month = monthsAgo(company, ago)
  const ClaimAmount = scaleOf(scaleID).monthly.toFixed(2)
  const line = { ClaimSubTypeID: String(monthlyId), ClaimDate: month, BillAmount: ClaimAmount, ClaimAmount }
  return { typeId, vouchers: [line], details: { month, scaleID } }
}

/**
 * The returned and the draft claim both have a status listed in inTheWay, so they show how later
 * months are held up. The approved one does not.
 */
export const claims: Answers['claims'] = company => [
  { id: '811', employee: 'E1001', status: 'Approved', daysAgo: 150, ...entertainmentOf(company, 6) },
  {
    id: '812',
    employee: 'E1001',
    status: 'Returned',
    daysAgo: 118,
    decisionRemark: 'You did not hold the higher role in this month.',
    ...entertainmentOf(company, 5, 2),
  },
  { id: '813', employee: 'E1001', status: 'Draft', daysAgo: 88, ...entertainmentOf(company, 4) },
]
