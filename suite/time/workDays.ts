import { weekdayOf } from '#base/days'
import type { Id } from '#server/read'
import { holidayOn, isUsualOff } from '#suite/calendar'
import { positionHeldBy } from '#suite/career/positions/store'
import { type Company, type Person, postOn } from '#suite/company'
import { type Request, requestsOf } from '#suite/requests'
import { plannedOn } from './plant'

// When somebody is to work: the plan, with the requests that change it.

export interface Shift {
  id: string
  name: string
  /** hh:mm */
  from: string
  to: string
}

export const shiftsOf = (): Shift[] => [
  { id: '1', name: 'General shift', from: '09:00', to: '18:00' },
  { id: '2', name: 'First shift', from: '06:00', to: '14:00' },
  { id: '3', name: 'Second shift', from: '14:00', to: '22:00' },
  { id: '4', name: 'Night shift', from: '22:00', to: '06:00' },
]

/** As the lists to choose from name it. */
export const shiftWithTimes = ({ name, from, to }: Shift) => `${name}, ${from} to ${to}`

/** What the attendance reads from the details of its requests. */
export interface AttendanceDetails {
  /** The request's name, as the day details show it. */
  name: string
  /** The single days, where it isn't every one from `from` to `to`. */
  dates?: string[]
  dayPart?: string
  /** hh:mm, of a regularization. */
  inTime?: string
  outTime?: string
  /** The one that is regularized, where the day has several. */
  shiftID?: Id | null
  /** The id of the shift asked for. */
  shift?: string
  /** The new weekly off in a swap. */
  newOff?: string
  /** Of extra time. */
  minutes?: number
  /** What the gate saw on a sample's day: somebody for so many minutes beyond the shift, be it a day off, or nobody. */
  gate?: number | 'unread'
}

export const detailsOf = (request: Request) => request.details as Partial<AttendanceDetails>

const covers = (request: Request, date: string) =>
  detailsOf(request).dates?.includes(date) ?? (request.from <= date && date <= request.to)

/** The person's requests about their time that cover a day and still count. */
export const requestsOn = (company: Company, { code }: Person, date: string) =>
  requestsOf(company).filter(
    request =>
      request.employee === code &&
      ['LMS', 'TNA'].includes(request.module) &&
      request.status !== 'Cancelled' &&
      covers(request, date),
  )

function isFreeSaturday(company: Company, person: Person, date: string) {
  const { fiveDaysFrom } = positionHeldBy(company, person.code) ?? {}
  return !!fiveDaysFrom && date >= fiveDaysFrom && weekdayOf(date) === 6
}

export function isOff(company: Company, person: Person, date: string) {
  const swaps = requestsOf(company).filter(
    ({ employee, subModule, status }) =>
      employee === person.code && subModule === 'WOFFSwap' && status === 'Approved',
  )
  if (swaps.some(swap => detailsOf(swap).newOff === date)) return true
  const isPlannedOff =
    plannedOn(company, person, date)?.isOff ?? (isUsualOff(date) || isFreeSaturday(company, person, date))
  return isPlannedOff && !swaps.some(({ from }) => from === date)
}

export const isWorkday = (company: Company, person: Person, date: string) =>
  !isOff(company, person, date) && !holidayOn(date)

/** Operators change between the first and the second shift every week. */
export const operatorsShiftOn = (date: string) =>
  Math.floor(Date.parse(date) / (7 * 86_400_000)) % 2 ? '3' : '2'

/**
 * Where the roster plans nothing else, operators have theirs, and security watches by night; all others have the general
 * one.
 */
export function shiftOn(company: Company, person: Person, date: string) {
  const change = requestsOn(company, person, date).findLast(
    // Who works on a weekly off in exchange for another day asks for a shift there, too.
    ({ subModule, status }) => ['ShiftChange', 'WOFFSwap'].includes(subModule) && status === 'Approved',
  )
  const usual =
    { 'Line Operator': operatorsShiftOn(date), 'Security Supervisor': '4' }[
      postOn(person, date).designation
    ] ?? '1'
  const id = (change && detailsOf(change).shift) ?? plannedOn(company, person, date)?.shift ?? usual
  return shiftsOf().find(shift => shift.id === id)!
}

/** The storekeeper comes in the morning and in the afternoon. The second generation knows one shift a day. */
export const comesTwice = ({ code }: Company, { designation }: Person) =>
  code !== 'NEXT' && designation === 'Storekeeper'

/** The day's shift, or its parts. */
export function shiftsOn(company: Company, person: Person, date: string): Shift[] {
  const shift = shiftOn(company, person, date)
  if (shift.id !== '1' || !comesTwice(company, person)) return [shift]
  return [
    { id: 'M', name: 'Morning shift', from: shift.from, to: '13:00' },
    { id: 'A', name: 'Afternoon shift', from: '14:00', to: shift.to },
  ]
}
