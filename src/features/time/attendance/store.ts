import { now } from '#base/clock'
import { addDays, type Day, thisMonth, today } from '#base/days'
import { Happening } from '#base/happening'
import { lookAgain } from '#base/lookAgain'
import { onceALogin } from '#base/once'
import { sessionSignal } from '#base/scope'
import { settings } from '#base/settings'
import { aborted, ajaxErrorCall, refused } from '#server/errors'
import { orNone } from '#server/servers'
import { updateNotificationCount } from '#session/pendingActions'
import type { DayStatus } from '#ui/monthCalendar'
import { type AskedAt, askedNow, isFresh } from '#ui/renewal'
import {
  type AttendanceApplication,
  type AttendanceRecord,
  attendanceFieldConfig,
  checkDateApplicability,
  getEmployeeAttendance,
  getMonthAttendance,
  type LeaveType,
  type MonthData,
  type RawSwipe,
  type RequestKind,
} from './attendance.server'
import { type DayRecord, dayRecord } from './dayRecord'
import { statusOf } from './dayStatus'

export type { LeaveType } from './attendance.server'

export interface AttendanceDay {
  /** YYYY-MM-DD */
  date: string
  status: DayStatus | ''
  /** The status in words: "Present", "Casual Leave, pending". */
  text: string
  /** What it counts as beside its status. */
  also?: DayStatus
  record?: DayRecord
  swipes: RawSwipe[]
  /** The requests that cover the day, in the server's order. */
  applications: AttendanceApplication[]
}

export interface Month {
  /** By date, YYYY-MM-DD; a day of which nothing is known is missing. */
  days: Map<string, AttendanceDay>
  /** The kinds of request that the company allows, as it names them. */
  canApplyFor: string[]
  allTypeLeavs: LeaveType[]
}

const pad = (n: number) => String(n).padStart(2, '0')

/** A month is fetched anew after this long, so that a decision shows; what was there stays meanwhile. */
const freshFor = 60_000

interface Kept {
  askedAt: AskedAt
  /** When the answer came; 0 once it is old. */
  at: number
  answer: Promise<Month>
  month?: Month
}

const months = new Map<string, Kept>()

const monthStart = (year: number, month: number) => `${year}-${pad(month)}-01`

/** What is asked next is asked anew. */
export const forgetMonths = () => months.clear()

// What one part of the home page has just asked for on the user's return serves the others.
lookAgain.listen(isWanted => {
  for (const kept of months.values()) if (isWanted || !isFresh(kept.askedAt)) kept.at = 0
})

/** The record may tell the time to the minute, and a punch to the second. */
const minuteOf = (moment: string) => moment.slice(0, 'YYYY-MM-DDThh:mm'.length)

/** The first and the last punch, where the record doesn't tell them. */
function fillTimes(record: DayRecord, swipes: RawSwipe[]) {
  const last = swipes.at(-1)
  const isIn = last?.type === 'In' && last.date.startsWith(today())
  // Who is back from a break hasn't left, and works on. A day that is over stays as the record has it.
  if (isIn && record.outTime && minuteOf(last.date) > minuteOf(record.outTime))
    Object.assign(record, { outTime: undefined, workedMinutes: 0 })
  if (record.inTime || record.outTime) return
  record.inTime = swipes.find(({ type }) => type !== 'Out')?.date
  if (record.inTime && last?.type === 'Out' && last.date > record.inTime) record.outTime = last.date
}

/** Until then punches are of that day: who comes back to a night's shift after midnight goes on with it. */
function endOf({ calDate, shiftIn = '', shiftOut, inTime, outTime = '' }: AttendanceRecord) {
  const end = inTime && shiftOut && shiftOut < shiftIn ? `${addDays(calDate, 1)}T${shiftOut}` : ''
  return end > outTime ? end : outTime
}

function byDay({ attendance, swipes, applications, ...rest }: MonthData): Month {
  const days = new Map<string, AttendanceDay>()
  const at = (date: string) => {
    const key = date.slice(0, 10)
    let day = days.get(key)
    if (!day) {
      day = { date: key, status: '', text: '', swipes: [], applications: [] }
      days.set(key, day)
    }
    return day
  }
  for (const { calDate } of attendance)
    at(calDate).record ??= dayRecord(attendance.filter(record => record.calDate === calDate))
  // A night's shift ends on the next day.
  const nights = attendance.filter(record => endOf(record).slice(0, 10) > record.calDate)
  for (const swipe of swipes) {
    const { date } = swipe
    const { inTime } = days.get(date.slice(0, 10))?.record ?? {}
    const night = nights.find(record => (record.inTime ?? record.calDate) <= date && date <= endOf(record))
    const hasBegun = !!inTime && inTime <= date
    at(night && !hasBegun ? night.calDate : date).swipes.push(swipe)
  }
  for (const application of applications) at(application.date).applications.push(application)
  for (const day of days.values()) {
    if (day.record) fillTimes(day.record, day.swipes)
    Object.assign(day, statusOf(day.record, day.applications))
  }
  return { days, ...rest }
}

/** What the present month is asked for by. */
const dateIn = (start: string) => (start.slice(0, 7) === thisMonth() ? today() : start)

const fetchMonth = async (start: string) =>
  settings.isSelvaneCustomer ? byDay(await getMonthAttendance(start)) : fetchAttendance(dateIn(start))

/** The month of a date. It is not kept, so it may be another person's. */
export async function fetchAttendance(date: string, EmployeeCode?: string) {
  const version = settings.application_version ?? ''
  const month = await getEmployeeAttendance({
    AttendanceDate: date,
    EmployeeCode,
    Dashboard: 'true',
    MobileAppVersion: version,
    AppVersion: version,
  })
  return byDay(month)
}

function keep(start: string, answer: Promise<Month>) {
  sessionSignal().addEventListener('abort', forgetMonths, { once: true })
  const { month } = months.get(start) ?? {}
  const kept: Kept = { askedAt: askedNow(), at: Number.POSITIVE_INFINITY, answer, month }
  months.set(start, kept)
  answer.then(
    month => {
      kept.month = month
      if (kept.at) kept.at = Date.now()
    },
    () => {
      if (months.get(start) === kept) months.delete(start)
    },
  )
  return answer
}

/** What came in the last `age` ms, or is on its way; else asked anew. */
function recent(start: string, age: number, ask: () => Promise<Month>) {
  const kept = months.get(start)
  return kept && Date.now() - kept.at < age ? kept.answer : keep(start, ask())
}

/** The user's month; `month` counts from 1. It is fetched when it is first asked for. */
export function attendanceMonth(year: number, month: number, age = freshFor): Promise<Month> {
  const start = monthStart(year, month)
  return recent(start, age, () => fetchMonth(start))
}

/** The month as it was last seen, at once. */
export const seenMonth = (year: number, month: number) => months.get(monthStart(year, month))?.month

/** Weekly off, or Holiday, New Year; '' for a working day, and where the month isn't known. */
export function dayOff(date: Day) {
  const [year, month] = date.split('-').map(Number)
  const { status, text } = seenMonth(year!, month!)?.days.get(date) ?? {}
  return status === 'off' || status === 'holiday' ? text! : ''
}

/** The month of a date, asked for anew; the parts of the home page share one answer. */
export function recentMonth(date: string, age = 5000) {
  const start = `${date.slice(0, 7)}-01`
  return recent(start, age, () => fetchAttendance(dateIn(start)))
}

export const freshToday = () => recentMonth(today())

/** Open views show the new state. */
export const attendanceNews = new Happening<[day?: Day]>()

/** To be called after every application and decision: open views show the new state, the calendar that of the day. */
export function attendanceChanged(day?: Day) {
  forgetMonths()
  attendanceNews.tell(day)
  updateNotificationCount().catch(() => {})
}

/** The leave types with their balances at that time, wherever the user comes from. */
export async function leaveTypesOn(date: string, age?: number): Promise<LeaveType[]> {
  const [year, month] = date.split('-').map(Number)
  return (await attendanceMonth(year!, month!, age)).allTypeLeavs
}

export const leaveTypes = (age?: number) => leaveTypesOn(today(), age)

/** The attendance fields that the company shows. */
export const attendanceFields = onceALogin(async () => {
  const fields = await attendanceFieldConfig()
  if (!fields) throw refused()
  return fields.filter(({ isView }) => isView).map(({ fieldDescription }) => fieldDescription)
})

/** Without an answer a field isn't shown. */
export const isFieldShown = (name: 'BalanceBifurcate' | 'Shift') =>
  attendanceFields().then(
    fields => fields.includes(name),
    () => false,
  )

const requestedAs = (kind: RequestKind) => (settings.isSelvaneCustomer && kind !== 'WO' ? 'Multiple' : kind)

/**
 * Whether a request of a kind may be made for a date, and the days for which the kind is open. Where the server doesn't
 * say, the user is told, and nothing goes on.
 */
export async function applicability(kind: RequestKind, date: string) {
  const found = await checkDateApplicability(date, requestedAs(kind))
  if (found) return found
  await ajaxErrorCall(refused())
  throw aborted()
}

/** The first and last day that a date field may take; any where the server doesn't say. */
export async function requestDateLimits(kind: RequestKind) {
  const found = await checkDateApplicability(new Date(now()).toISOString(), requestedAs(kind), orNone)
  return found ? { min: found.min, max: found.max ?? `${Number(today().slice(0, 4)) + 10}-12-31` } : {}
}
