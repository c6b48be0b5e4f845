import { addDays, type Day, eachDay, writeDay } from '#base/days'
import { todayOf, windowOf } from '#suite/calendar'
import { positionHeldBy, workersLeave } from '#suite/career/positions/store'
import type { Company, Person } from '#suite/company'
import { type Request, requestsOf } from '#suite/requests'
import { refuse } from '#suite/suite'
import { swipesOn } from './swipes'
import { detailsOf, isWorkday, requestsOn } from './workDays'

export const earnedLeave = '12'
const sickLeave = '13'
export const compensatoryOff = '14'
export const maternityLeave = '16'

/** A compensatory off comes with each day off on which one works; the others come on the first of January. */
export const leaveKinds = [
  { id: '11', name: 'Casual Leave', days: 8 },
  { id: earnedLeave, name: 'Earned Leave', days: 21 },
  { id: sickLeave, name: 'Sick Leave', days: 10 },
  { id: compensatoryOff, name: 'Compensatory Off', days: 0 },
  { id: '15', name: 'Optional Holiday', days: 2 },
  { id: maternityLeave, name: 'Maternity Leave', days: 182, only: 'Ms' },
  { id: '17', name: 'Leave Without Pay', days: 30 },
  { id: '18', name: 'Birthday Leave', days: 1 },
]

export interface LeaveAsked {
  /** The leave sub-type's id. */
  type: string
  /** YYYY-MM-DD */
  from: string
  to: string
  /** "Full Day", "First Half" or "Second Half". */
  fromPart?: string
  toPart?: string
}

/** The days that a leave takes, of one year where it is named. */
function daysOf(company: Company, person: Person, leave: LeaveAsked, year = '') {
  const { type, from, to, fromPart = '', toPart = '' } = leave
  const part = (date: Day) => (date === from ? fromPart : date === to ? toPart : '')
  return eachDay(from, to)
    .filter(date => date.startsWith(year))
    .filter(date => type === maternityLeave || isWorkday(company, person, date))
    .reduce((sum, date) => sum + (/half/i.test(part(date)) ? 0.5 : 1), 0)
}

function daysIn(company: Company, person: Person, request: Request, year: string) {
  const { subModule: type, from, to, days = 0 } = request
  if (from.slice(0, 4) === to.slice(0, 4)) return from.startsWith(year) ? days : 0
  const [fromPart, toPart = fromPart] = detailsOf(request).dayPart?.split(' to ') ?? []
  return daysOf(company, person, { type, from, to, fromPart, toPart }, year)
}

/** What a person has taken or asked for in a year, with its days there; what is paid out is earned leave. */
export const leavesIn = (company: Company, person: Person, year: string) =>
  requestsOf(company)
    .filter(
      ({ employee, module, status }) =>
        employee === person.code && module === 'LMS' && ['Pending', 'Approved'].includes(status),
    )
    .map(request => ({
      ...request,
      type: request.subModule === 'LeaveEncashment' ? earnedLeave : request.subModule,
      days: daysIn(company, person, request, year),
    }))
    .filter(({ days }) => days > 0)
    .sort((one, other) => one.from.localeCompare(other.from))

/** How long a day off that was worked can be taken. */
export const compensatoryOffLasts = 60

/** The days off on which the person worked in the time before a day, and which no leave has used, the latest first. */
export function workedDaysOf(company: Company, person: Person, day = todayOf(company)): Day[] {
  const used = requestsOf(company)
    .filter(({ employee, status }) => employee === person.code && ['Pending', 'Approved'].includes(status))
    .flatMap(({ details }) => (details.compOffTrackIDs as string[]) ?? [])
  return Array.from({ length: compensatoryOffLasts }, (_, days) => addDays(day, -days - 1))
    .filter(date => !isWorkday(company, person, date) && !used.includes(date))
    .filter(date => swipesOn(company, person, date).length)
}

/** Each leave type as it stands in a year. */
export function balancesOf(company: Company, person: Person, year: string) {
  const leaves = leavesIn(company, person, year)
  const asOf = [todayOf(company), `${Number(year) + 1}-01-01`].sort()[0]
  const sum = (type: string, status: Request['status']) =>
    leaves
      .filter(leave => leave.type === type && leave.status === status)
      .reduce((total, { days }) => total + days, 0)
  const hasSickLeave = positionHeldBy(company, person.code)?.groups.leave !== workersLeave
  return leaveKinds
    .filter(({ id, only }) => (id === sickLeave ? hasSickLeave : !only || only === person.salutation))
    .map(({ id, name, days }) => {
      const [taken, pending] = [sum(id, 'Approved'), sum(id, 'Pending')]
      const entitled =
        id === compensatoryOff ? workedDaysOf(company, person, asOf).length + taken + pending : days
      return { id, name, entitled, pending, left: entitled - taken - pending }
    })
}

/** The person's leave types, with the balances of the year of `date`. */
export function leaveTypesOf(company: Company, person: Person, date = todayOf(company)) {
  const next = balancesOf(company, person, windowOf(company).to.slice(0, 4))
  return balancesOf(company, person, date.slice(0, 4)).map(({ id, name, pending, left }, index) => ({
    applyFor: id,
    leaveType: name,
    applyable: left > 0 || next[index]!.left > 0 ? 'Apply' : 'NA',
    baLance: left.toFixed(2),
    appliedBalance: pending.toFixed(2),
    cancellationRaised: null,
  }))
}

/** 26 Dec 2026 */
const inWords = (date: Day) => writeDay(date, 'D MMM YYYY')

/** The days that a leave takes; `confirm` is what the employee has to agree to first. Refuses what no rule allows. */
export function checkLeave(
  company: Company,
  person: Person,
  leave: LeaveAsked,
): { noOfDays: number; confirm?: string } {
  const { type, from, to } = leave
  const { from: earliest } = windowOf(company)
  const noOfDays = daysOf(company, person, leave)
  const kind = leaveTypesOf(company, person).find(({ applyFor }) => applyFor === type)
  const clash = eachDay(from, to).find(
    date =>
      isWorkday(company, person, date) &&
      requestsOn(company, person, date).some(
        ({ module, status }) => module === 'LMS' && status !== 'Rejected',
      ),
  )
  if (!kind) return refuse('This leave type is not open to you.')
  if (from > to) return refuse('The last day is before the first one.')
  if (from < earliest)
    return refuse(`Attendance before ${inWords(earliest)} is closed. Please ask your HR team.`)
  if (noOfDays <= 0) return refuse('These are no working days.')
  // It uses up a day that was worked.
  if (type === compensatoryOff && noOfDays % 1) return refuse('A compensatory off is taken in whole days.')
  if (clash) return refuse(`You have already asked for leave on ${inWords(clash)}.`)
  for (const year of new Set([from, to].map(date => date.slice(0, 4)))) {
    const { left } = balancesOf(company, person, year).find(({ id }) => id === type)!
    if (daysOf(company, person, leave, year) > left)
      return refuse(`Days of ${kind.leaveType} that you have left in ${year}: ${left}.`)
  }
  const confirm =
    noOfDays > 5 && type !== maternityLeave
      ? 'This leave is longer than five days. Is your work handed over for that time?'
      : undefined
  return { noOfDays, confirm }
}
