import { addDays, type Day, eachDay } from '#base/days'
import type { Fault } from '#ui/form'
import { remarkText } from '#ui/remarkText'
import type { InOutTimes } from '../attendance.server'
import { earlier } from '../times'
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
  /** The end that nobody has chosen: it goes with the other one. */
  follows: 'from' | 'to' | ''
  /** The days in between that were not chosen, or were removed. */
  leftOut: Day[]
  reason: ShortLeaveReason | ''
  /** The times that the user changed: of all days, and of each day's short leave. */
  times: Partial<Times>
  shortTimes: Record<Day, Partial<Times>>
  /** Of the whole stretch, and of each single day. */
  remark: string
  remarks: Record<Day, string>
}

const invalidRemark = 'Enter valid remark value'
const needed = 'This field is required.'

/** A mistyped year must not make a card for each of its days. */
const longest = 400

const span = (from: Day, to: Day) => eachDay(from, to < addDays(from, longest) ? to : addDays(from, longest))

export function startWith(dates: Day[]): AwayEntered {
  const [from = '', to = ''] = [dates.at(0), dates.at(-1)]
  const leftOut = span(from, to).filter(date => !dates.includes(date))
  return {
    type: '',
    from,
    to,
    follows: '',
    leftOut,
    reason: '',
    times: {},
    shortTimes: {},
    remark: '',
    remarks: {},
  }
}

/** Changes one end of the days. The other one stays if somebody has chosen it; a first day takes an earlier last one along. */
export function pickDay(end: 'from' | 'to', date: Day, { from, to, follows }: AwayEntered) {
  const [other, day] = end === 'from' ? (['to', to] as const) : (['from', from] as const)
  const goesAlong = !day || follows === other || (other === 'to' && day < date)
  return { [end]: date, [other]: goesAlong ? date : day, follows: goesAlong ? other : ('' as const) }
}

export const isShort = (type: string) => type.toLowerCase() === 'short leave'

export function awayDates({ type, from, to, leftOut }: AwayEntered, isSeveral: boolean): Day[] {
  const dates = span(from, to)
  if (isSeveral) return dates.filter(date => !leftOut.includes(date))
  return isShort(type) ? dates.slice(0, 1) : dates
}

/** What was entered for a day goes along as its date is corrected, to the only day that there is now. */
export function goAlong(entered: AwayEntered, before: Day[], [day, ...others]: Day[]) {
  if (!day || others.length) return {}
  const move = <Entry>(entries: Record<Day, Entry>) => {
    const from = [...before, ...Object.keys(entries)].find(
      date => entries[date] && !entered.leftOut.includes(date),
    )
    if (!from || entries[day]) return entries
    const { [from]: entry, ...rest } = entries
    return { ...rest, [day]: entry! }
  }
  return { remarks: move(entered.remarks), shortTimes: move(entered.shortTimes) }
}

/** The times of the chosen days where the user has entered none; a short leave's reason tells where in the shift it lies. */
function usualTimes(
  isShortLeave: boolean,
  reason: AwayEntered['reason'],
  usual?: InOutTimes,
): Partial<Times> {
  if (!usual || !isShortLeave) return usual ?? {}
  const { outTime, slTimeConfig, slInOutTimeDate } = usual
  if (reason === 'late') return slInOutTimeDate
  if (reason !== 'early' || !outTime) return {}
  return { inTime: slTimeConfig.value ? earlier(outTime, slTimeConfig.value) : '', outTime }
}

/** The times that can't be changed; one that isn't known is left to the user. */
function lockedTimes(
  isShortLeave: boolean,
  keepsToShift: boolean,
  { inTime, outTime }: Partial<Times>,
  usual?: InOutTimes,
): Partial<Times> {
  if (isShortLeave) return usual?.slInOutTimeDate.editSLInTimeOutTime && inTime ? { inTime } : {}
  return keepsToShift && inTime && outTime ? { inTime, outTime } : {}
}

/** What is asked for: the usual times of the chosen days stand until the user changes them. */
export function awayOf(entered: AwayEntered, { kind, isSeveral }: AwayKind, usual?: InOutTimes) {
  const dates = awayDates(entered, isSeveral)
  const isShortLeave = isShort(entered.type)
  const given = usualTimes(isShortLeave, entered.reason, usual)
  const locked = lockedTimes(isShortLeave, kind === 'WFH' && isSeveral && dates.length > 1, given, usual)
  const { inTime = '', outTime = '' } = dates.length ? given : {}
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
    reason: entered.reason,
    locked,
    usual: { inTime, outTime },
    times,
    days,
  }
}

export type Away = ReturnType<typeof awayOf>

/** What keeps it from being sent, by the fields' names: those of a single day end in its date. */
export function awayFaults(away: Away): Record<string, Fault> {
  const { endsTooEarly, isSeveral, isShortLeave, reason, days, times, remark } = away
  const timed = isShortLeave ? days : [{ date: 'away', ...times }]
  const timeFaults = timed.flatMap(({ date: name, inTime, outTime }): [string, Fault][] => {
    const isNothing = inTime === outTime && 'Outdoor time can not be negative value or zero'
    return [
      [`inTime_${name}`, !inTime && (isShortLeave ? needed : 'In time is mandatory')],
      [`outTime_${name}`, outTime ? isNothing : isShortLeave ? needed : 'Out time is mandatory'],
    ]
  })
  const remarks = isSeveral
    ? days.map((day): [string, Fault] => [`remark_${day.date}`, !day.remark.trim() && invalidRemark])
    : [['remark', remark.trim() ? remarkText.fault?.(remark) : invalidRemark] as const]
  return {
    from: !days.length && !endsTooEarly && 'Please select a date.',
    to: endsTooEarly && 'The last day is before the first one.',
    reason: isShortLeave && !reason && 'Please select a reason.',
    ...Object.fromEntries([...timeFaults, ...remarks]),
  }
}
