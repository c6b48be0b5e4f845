import { inOneLine } from '#base/lines'
import { t } from '#base/translate'
import { toldTime } from '#ui/dayName'
import type { Typing } from '#ui/typing'
import type { DayRecord } from './dayRecord'

const statuses = [
  'Planned',
  'Applied',
  'Cancelled',
  'Approved',
  'Rejected',
  'Auto Approved',
  'Auto Rejected',
  'Cancel Request',
  'Cancel Request Approved',
  'Cancel Request Rejected',
  'Cancel Request  Auto Approved',
  'Cancel Request  Auto Rejected',
  'Final Acceptance',
  'Final Cancel Request Acceptance',
]

/** A request's status in words, by its code from 1. */
export const getLeaveStatus = (code: unknown) => statuses[Number.parseInt(String(code), 10) - 1] ?? 'None'

/** 9:00 am to 6:00 pm; empty where the server names no shift's times. */
export const shiftTimes = ({ shiftIn, shiftOut }: DayRecord) =>
  shiftIn && shiftOut ? timeSpan(shiftIn, shiftOut) : ''

/** General shift, 9:00 am to 6:00 pm; several shifts of a day one after the other. */
export const shiftText = (record: DayRecord): string =>
  record.shifts?.map(shiftText).join('; ') ?? inOneLine(record.shiftName, shiftTimes(record))

/** Minutes as a duration: 00:45, 1:05, 25:00 */
export function getHours(minutes: number) {
  const rest = String(minutes % 60).padStart(2, '0')
  return minutes < 60 ? `00:${rest}` : `${Math.floor(minutes / 60)}:${rest}`
}

/** (2:05 hrs extra) */
export const getExtraHours = (minutes: number) => `(${getHours(minutes)} ${t('hrs extra')})`

/**
 * For a field that takes a length, hh:mm: a clock's field would write half an hour as 12:30 AM. The colon comes by
 * itself, so that a phone's number pad will do.
 */
export const lengthTyping: Typing = Object.assign(
  (text: string) =>
    text
      .replace(/\D/g, '')
      .slice(-4)
      .replace(/(?<=.)..$/, ':$&'),
  {
    read(text: string) {
      const [minutes = '', hours = '0'] = text.split(':').reverse()
      return minutes && getHours(Number(hours) * 60 + Number(minutes)).padStart(5, '0')
    },
  },
)

const minutesOf = (time: string) => Number(time.slice(0, 2)) * 60 + Number(time.slice(3, 5))

/** From one time of day (hh:mm) to another. One that is earlier is on the next day, unless the caller knows better. */
const minutesBetween = (from: string, to: string, endsToday = from <= to) =>
  minutesOf(to) - minutesOf(from) + (endsToday ? 0 : 1440)

/** The time of day (hh:mm) so many minutes before another one. */
export const earlier = (time: string, minutes: number) =>
  getHours((minutesOf(time) - minutes + 1440) % 1440).padStart(5, '0')

/** From one time of day to the next, as 7:45. */
export function workingHours(inTime: string, outTime: string) {
  const minutes = minutesBetween(inTime, outTime)
  return `${Math.floor(minutes / 60)}:${String(minutes % 60).padStart(2, '0')}`
}

/** The same as 07:45. */
export const duration = (from: string, to: string) => workingHours(from, to).padStart(5, '0')

/** The same as 9:5 for nine hours and five minutes. */
export function flexiTimeDiff(start?: string, end?: string, isSameDay = true) {
  if (!start || !end) return '00:00'
  const minutes = minutesBetween(start, end, isSameDay)
  return `${Math.floor(minutes / 60)}:${minutes % 60}`
}

/** The hours from one time of day to another, as short leave is measured; below zero where it counts backwards. */
export function calculateTime(first: string, second: string, isNightShift = false) {
  const hours = minutesBetween(first, second, true) / 60
  return !isNightShift || hours > 0 ? hours : hours + 24
}

/** 9:00 am to 6:00 pm, from hh:mm; empty where neither is known. */
export function timeSpan(from?: string, to?: string) {
  if (!from && !to) return ''
  const [start, end] = [from, to].map(clock => (clock ? toldTime(clock) : '?'))
  return `${start} ${t('to')} ${end}`
}

/** What was worked before and after the shift, as lengths of time. */
export const outsideShift = (before = '00:00', after = '00:00') => ({
  'Before the shift': `${before} ${t('Hrs')}`,
  'After the shift': `${after} ${t('Hrs')}`,
})
