import { addMonths, type Day, dayOf, financialYear, writeDay } from '#base/days'
import { firstDayOf, todayOf } from '#suite/calendar'
import { type Company, type Person, personInCare, personOf } from '#suite/company'
import { addRequest, decide, findRequest, type Request, sampleId, sendAgain, waitsFor } from '#suite/requests'
import { type Answers, type Asking, kept, refuse } from '#suite/suite'
import { money, sum } from '#ui/money'
import { approversOf, type ClaimType, catalogueOf, categoriesOf, dailyLimitOf, typeOf } from './catalogue'

/**
 * Values under the data set's names; days are YYYY-MM-DD. `ApprovedAmount` is what an approver lowered it to, and
 * `isWithoutExtras` is set where the form that sent it doesn't add them up.
 */
export type Line = Record<string, string | undefined>

export interface Claim {
  id: string
  employee: string
  typeId: number
  /** The year in whose April the claim year began. */
  year: number
  vouchers: Line[]
  /** In ms. */
  created: number
  /** Its row in the list of requests; a draft has none. */
  requestId?: string
  isDraftCancelled?: boolean
  /** What a kind of claim keeps beside its vouchers. */
  details: Record<string, unknown>
}

export type Status = 'Draft' | Request['status']

export interface SampleClaim extends Pick<Claim, 'id' | 'employee' | 'typeId' | 'vouchers'> {
  status: Status
  daysAgo: number
  decisionRemark?: string
  isViolation?: boolean
  details?: Claim['details']
}

declare module '#suite/features' {
  interface Answers {
    /** What stands in the store of claims from the start, in each company that has the claim's type. */
    claims?: (company: Company) => SampleClaim[]
  }
}

export const yearOf = (company: Company, year: unknown = 'CY') =>
  financialYear(todayOf(company)).year - (year === 'LY' ? 1 : 0)

const yearOfBills = (vouchers: Line[], filed: number) =>
  financialYear(vouchers[0]?.ClaimDate || dayOf(filed)).year

const samplesOf = kept(company =>
  company.features.files
    .flatMap(([, { claims }]) => claims?.(company) ?? [])
    .filter(({ typeId }) => catalogueOf(company).some(({ id }) => id === typeId))
    .map(sample => {
      const { id, employee, typeId, vouchers, details = {}, status, daysAgo } = sample
      const created = company.now() - daysAgo * 86_400_000
      const requestId = status === 'Draft' ? undefined : sampleId(`claim ${id}`)
      const year = yearOfBills(vouchers, created)
      const claim: Claim = { id, employee, typeId, vouchers, details, created, year, requestId }
      return { sample, claim }
    }),
)

/** Every claim of a company, whichever form filed it. */
export const claimsOf = kept(company => samplesOf(company).map(({ claim }) => claim))

export const lineIdOf = (claim: Claim, index: number) => Number(claim.id) * 100 + index + 1

/** A voucher counts with its extras. Those of a tour are booked only under that sub-type. */
export function booked(line: Line) {
  if (line.isWithoutExtras) return sum([line.ClaimAmount])
  const claimed = sum([line.ClaimAmount, line.AgentCharges])
  if (line.ClaimSubTypeID !== '19') return claimed
  const { OtherAmount, AccommodationAmount, FoodAmount, DailyAllowancesAmount, AlchohalicAmount } = line
  return sum([claimed, OtherAmount, AccommodationAmount, FoodAmount, DailyAllowancesAmount]).minus(
    sum([AlchohalicAmount]),
  )
}

/** What is claimed for a journey along with a month's allowances. */
export const leaveTravelOf = ({ details }: Partial<Claim>) =>
  (details?.LeaveTravel as { ClaimAmount: string } | undefined)?.ClaimAmount

export const totalOf = (claim: Pick<Claim, 'vouchers'> & Partial<Claim>) =>
  sum([...claim.vouchers.map(line => line.ApprovedAmount ?? booked(line)), leaveTravelOf(claim)])

/** What a claim takes of the eligibility: the tax on a device is paid on top of it. */
const usedBy = ({ vouchers }: Claim) =>
  sum(vouchers.map(line => line.PayableAmount || totalOf({ vouchers: [line] })))

export const requestOfClaim = (company: Company, { requestId }: Claim) => findRequest(company, requestId)

export const statusOf = (company: Company, claim: Claim): Status =>
  requestOfClaim(company, claim)?.status ?? (claim.isDraftCancelled ? 'Cancelled' : 'Draft')

/** A claim for its owner and for its approvers. */
export function claimFor({ company, person }: Pick<Asking, 'company' | 'person'>, id: unknown) {
  const claim = claimsOf(company).find(claim => claim.id === String(id))
  const readers = claim ? [claim.employee, ...(requestOfClaim(company, claim)?.approvers ?? [])] : []
  return claim && readers.includes(person.code) ? claim : refuse('This claim does not exist.')
}

/** The person whom a request names, also for whoever has to decide on a claim of theirs. */
export function claimantOf(company: Company, asker: Person, code: unknown) {
  const claimant = personOf(company, code)
  const isApprover = claimsOf(company).some(
    claim =>
      claim.employee === claimant.code && requestOfClaim(company, claim)?.approvers.includes(asker.code),
  )
  return isApprover ? claimant : personInCare(company, asker, code)
}

/** The claims of a type that use up an employee's limits. */
export const countingClaims = (company: Company, employee: string, type: ClaimType) =>
  claimsOf(company).filter(
    claim =>
      claim.employee === employee &&
      claim.typeId === type.id &&
      ['Pending', 'Approved'].includes(statusOf(company, claim)),
  )

export function balanceOf(company: Company, employee: string, type: ClaimType, year = yearOf(company)) {
  const claims = countingClaims(company, employee, type).filter(claim => claim.year === year)
  const totalIn = (status: Status) =>
    sum(claims.filter(claim => statusOf(company, claim) === status).map(usedBy))
  const yearsBefore = Math.max(0, financialYear(firstDayOf(company)).year - year)
  const isFirstYear = financialYear(personOf(company, employee).joined).year === year
  const eligible = sum([[type.eligibility, type.lastYear][yearsBefore]]).div(
    type.isSmallerAtFirst && isFirstYear ? 4 : 1,
  )
  const approved = totalIn('Approved')
  const pending = totalIn('Pending')
  return { eligible, approved, pending, left: eligible.minus(approved).minus(pending) }
}

/** A day of the month for which a monthly claim is. Its bill may be of a later one. */
export function monthOf(company: Company, { typeId, vouchers: [bill], details }: Claim) {
  if (!typeOf(company, typeId).isMonthly) return
  const day = (details.month as Day | undefined) || bill?.ClaimDate
  const month = Number(bill?.ClaimMonth)
  return day && month ? addMonths(day, -((Number(day.slice(5, 7)) - month + 12) % 12)) : day
}

/**
 * What the inbox, the history and the notifications call a claim: with what was approved, once that is known. A month's
 * claim is of no single day.
 */
export function titleOf(company: Company, claim: Claim) {
  const month = writeDay(monthOf(company, claim), 'MMM YYYY')
  const claimed = totalOf({
    ...claim,
    vouchers: claim.vouchers.map(({ ApprovedAmount: _, ...line }) => line),
  })
  const total = totalOf(claim)
  const amount = `${money(total)}${total.lt(claimed) ? ` of ${money(claimed)}` : ''}`
  const instalments = claim.vouchers[0]?.NoOfEMI
  const name = [
    `${typeOf(company, claim.typeId).name} claim`,
    month,
    total.gt(0) && amount,
    instalments && `${instalments} instalments`,
  ]
    .filter(Boolean)
    .join(', ')
  return { name, description: month && name }
}

/** The claim's row in the inbox and in the history of requests. */
function requestFor(company: Company, claim: Claim, applied: number, isViolation = false) {
  const type = typeOf(company, claim.typeId)
  const remark = claim.vouchers[0]?.Remarks
  const days = [...new Set(claim.vouchers.flatMap(({ ClaimDate }) => ClaimDate || []))].sort()
  return {
    employee: claim.employee,
    module: 'CLAIM',
    subModule: type.subModule ?? 'Claim',
    applied,
    from: days[0] ?? dayOf(applied),
    to: days.at(-1) ?? dayOf(applied),
    remark: remark === 'NA' ? undefined : remark,
    approvers: approversOf(type, personOf(company, claim.employee)),
    details: {
      ...titleOf(company, claim),
      // Many would fill the row.
      dates: days.length > 3 ? [] : days,
      claimCode: type.code,
      requestId: claim.id,
      isViolation,
    },
  }
}

export const requests: Answers['requests'] = company =>
  samplesOf(company).flatMap(({ sample: { status, decisionRemark, isViolation }, claim }) => {
    if (status === 'Draft') return []
    const request = requestFor(company, claim, claim.created, isViolation)
    const decidedBy = { Pending: undefined, Cancelled: claim.employee }
    return {
      ...request,
      id: claim.requestId,
      status,
      approvals: status === 'Approved' ? request.approvers.length : 0,
      decidedBy: status === 'Pending' || status === 'Cancelled' ? decidedBy[status] : request.approvers[0],
      decisionRemark,
    }
  })

/** The first voucher with which a day goes beyond its limit. */
function beyondLimit(type: ClaimType, vouchers: Line[], earlier: Line[]) {
  return vouchers.find(line => {
    const subType = type.subTypes.find(({ id }) => id === Number(line.ClaimSubTypeID))
    const limit = subType && dailyLimitOf(subType, line.FromPlace, line.FromDate, line.ToDate)
    const sameDay = [...earlier, ...vouchers].filter(
      ({ ClaimDate, ClaimSubTypeID }) =>
        ClaimDate === line.ClaimDate && (type.isLimitShared || ClaimSubTypeID === line.ClaimSubTypeID),
    )
    return limit !== undefined && totalOf({ vouchers: sameDay }).gt(limit)
  })
}

function replaceable(company: Company, person: Person, id: string) {
  const claim = claimFor({ company, person }, id)
  if (claim.employee !== person.code) return refuse('This claim is not yours.')
  const isAdvance = typeOf(company, claim.typeId).userform === 'AdvanceClaim.aspx'
  const openIn = isAdvance ? ['Pending', 'Returned'] : ['Draft', 'Returned']
  return openIn.includes(statusOf(company, claim)) ? claim : refuse('This claim can no longer be changed.')
}

interface Filing {
  typeId: unknown
  vouchers: Line[]
  isSubmit: boolean
  /** The draft, the returned claim or the pending advance that this one replaces. */
  claimId?: unknown
  details?: Claim['details']
}

/** Refuses what the claim service would; tells whether the claim breaks a daily limit that may be broken. */
function check(company: Company, person: Person, type: ClaimType, filed: Claim, isSubmit: boolean) {
  if (!categoriesOf(person).includes(type.category)) refuse('You are not eligible for this claim type.')
  if (type.blocked) refuse('This claim type cannot be claimed now.')
  if (!filed.vouchers.length) refuse('A claim needs a voucher.')
  const counting = countingClaims(company, person.code, type)
  const earlier = counting.filter(({ id }) => id !== filed.id).flatMap(({ vouchers }) => vouchers)
  const billsOf = (lines: Line[]) => lines.flatMap(({ BillNo }) => BillNo?.trim().toUpperCase() || [])
  // Several vouchers of one claim may share a bill.
  const twice = billsOf(filed.vouchers).find(number => billsOf(earlier).includes(number))
  if (twice) refuse(`The bill ${twice} has been claimed before.`)
  const own = counting.filter(({ id, year }) => id === filed.id && year === filed.year).map(usedBy)
  const left = balanceOf(company, person.code, type, filed.year).left.plus(sum(own))
  if (usedBy(filed).gt(left)) refuse(`The claim is more than your balance of ${money(left)}.`)
  const beyond = beyondLimit(type, filed.vouchers, earlier)
  if (beyond && isSubmit && !type.allowsViolation) refuse(`The limit for ${beyond.ClaimDate} is used up.`)
  return !!beyond
}

/** The one way into the store: as a draft, or on its way to the approvers. */
export function fileClaim(company: Company, person: Person, filing: Filing): Claim {
  const { vouchers, isSubmit, claimId, details } = filing
  const type = typeOf(company, filing.typeId)
  const claims = claimsOf(company)
  const former = Number(claimId) ? replaceable(company, person, String(claimId)) : undefined
  if (former && former.typeId !== type.id) refuse('The type of a claim cannot be changed.')
  const filed: Claim = {
    id: String(Math.max(5000, ...claims.map(({ id }) => Number(id))) + 1),
    employee: person.code,
    typeId: type.id,
    created: company.now(),
    ...former,
    year: yearOfBills(vouchers, company.now()),
    vouchers,
    details: { ...former?.details, ...details },
  }
  const isViolation = check(company, person, type, filed, isSubmit)
  const claim = former ? Object.assign(former, filed) : filed
  if (!former) claims.push(claim)
  if (!isSubmit) return claim

  const request = requestFor(company, claim, company.now(), isViolation)
  const sent = requestOfClaim(company, claim)
  if (!sent) claim.requestId = addRequest(company, request).id
  else if (sent.status === 'Returned') sendAgain(company, sent.id, request)
  else Object.assign(sent, request)
  return claim
}

export function cancelClaim(company: Company, person: Person, claim: Claim, remark?: string) {
  const request = requestOfClaim(company, claim)
  if (![claim.employee, request && waitsFor(request)].includes(person.code))
    refuse('This claim is not yours.')
  if (!['Draft', 'Returned', 'Pending'].includes(statusOf(company, claim)))
    refuse('This claim can no longer be cancelled.')
  if (claim.requestId) decide(company, claim.requestId, { status: 'Cancelled', by: person.code, remark })
  else claim.isDraftCancelled = true
}
