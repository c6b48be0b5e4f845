import { addDays, type Day, eachDay } from '#base/days'
import type { Fault } from '#ui/form'
import { remarkText } from '#ui/remarkText'
import type { InOutTimes } from '../attendance.server'
import type { AwayDay, ShortLeaveReason, Times } from './requests.server'

export interface AwayKind {
  kind: 'OD' | 'WFH'
  /** Single days, each with its own remark; else one stretch of days with one remark. */
  isSeveral: boolean
}

/** What the user entered in the form for outdoor duty or work from home. */
export interface AwayEntered {
  type: string
  from: Day
  to: Day
  /** The days in between that were not chosen, or were removed. */
  leftOut: Day[]
  reason: ShortLeaveReason
  /** The times that the user changed: of all days, and of each day's short leave. */
  times: Partial<Times>
  shortTimes: Record<Day, Partial<Times>>
  /** Of the whole stretch, and of each single day. */
  remark: string
  remarks: Record<Day, string>
}

const invalidRemark = 'Enter valid remark value'

/** A mistyped year must not make a card for each of its days. */
const longest = 400

const span = (from: Day, to: Day) => eachDay(from, to < addDays(from, longest) ? to : addDays(from, longest))

export function startWith(dates: Day[]): AwayEntered {
  const [from = '', to = ''] = [dates.at(0), dates.at(-1)]
  const leftOut = span(from, to).filter(date => !dates.includes(date))
  return { type: '', from, to, leftOut, reason: 'late', times: {}, shortTimes: {}, remark: '', remarks: {} }
}

const isShort = (type: string) => type.toLowerCase() === 'short leave'

export function awayDates({ type, from, to, leftOut }: AwayEntered, isSeveral: boolean): Day[] {
  const dates = span(from, to)
  if (isSeveral) return dates.filter(date => !leftOut.includes(date))
  return isShort(type) ? dates.slice(0, 1) : dates
}

/** The times that the server fixes; one that it doesn't name is left to the user. */
function lockedTimes(isShortLeave: boolean, keepsToShift: boolean, usual?: InOutTimes): Partial<Times> {
  if (!usual) return {}
  const { editSLInTimeOutTime, inTime: shortIn } = usual.slInOutTimeDate
  if (isShortLeave) return editSLInTimeOutTime && shortIn ? { inTime: shortIn } : {}
  const { inTime, outTime } = usual
  return keepsToShift && inTime && outTime ? { inTime, outTime } : {}
}

/** What is asked for: the usual times of the chosen days stand until the user changes them. */
export function awayOf(entered: AwayEntered, { kind, isSeveral }: AwayKind, usual?: InOutTimes) {
  const dates = awayDates(entered, isSeveral)
  const isShortLeave = isShort(entered.type)
  const locked = lockedTimes(isShortLeave, kind === 'WFH' && isSeveral && dates.length > 1, usual)
  const given = isShortLeave ? usual?.slInOutTimeDate : usual
  const { inTime = '', outTime = '' } = (dates.length && given) || {}
  const timesWith = (changed: Partial<Times> = {}): Times => ({
    inTime: changed.inTime ?? inTime,
    outTime: changed.outTime ?? outTime,
    ...locked,
  })
  const times = timesWith(entered.times)
  const days = dates.map(
    (date): Required<AwayDay> => ({
      date,
      remark: isSeveral ? (entered.remarks[date] ?? '') : entered.remark,
      ...(isShortLeave ? timesWith(entered.shortTimes[date]) : times),
    }),
  )
  return {
    endsTooEarly: !!entered.to && entered.to < entered.from,
    remark: entered.remark,
    isSeveral,
    isShortLeave,
    locked,
    usual: { inTime, outTime },
    times,
    days,
  }
}

export type Away = ReturnType<typeof awayOf>

/** What keeps it from being sent, by the fields' names: those of a single day end in its date. */
export function awayFaults(away: Away): Record<string, Fault> {
  const { endsTooEarly, isSeveral, isShortLeave, days, times, remark } = away
  const timed = isShortLeave ? days : [{ date: 'away', ...times }]
  const timeFaults = timed.flatMap(({ date: name, inTime, outTime }): [string, Fault][] => {
    const isNothing = inTime === outTime && 'Outdoor time can not be negative value or zero'
    return [
      [`inTime_${name}`, !inTime && 'In time is mandatory'],
      [`outTime_${name}`, outTime ? isNothing : 'Out time is mandatory'],
    ]
  })
  const remarks = isSeveral
    ? days.map((day): [string, Fault] => [`remark_${day.date}`, !day.remark.trim() && invalidRemark])
    : [['remark', remark.trim() ? remarkText.fault?.(remark) : invalidRemark] as const]
  return {
    from: !days.length && !endsTooEarly && 'Please select a date.',
    to: endsTooEarly && 'The last day is before the first one.',
    ...Object.fromEntries([...timeFaults, ...remarks]),
  }
}
