import { getDateTime, readDate } from '#base/dates'
import { inOneLine } from '#base/lines'
import { t } from '#base/translate'
import type { AttendanceRecord } from './attendance.server'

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

/** 9:30 am */
export function getTime(value: string) {
  const at = readDate(value)
  const [hours, minutes] = [at.getHours(), at.getMinutes()]
  return `${hours % 12 || 12}:${String(minutes).padStart(2, '0')} ${hours < 12 ? 'am' : 'pm'}`
}

/** General shift, 9:00 to 6:00 */
export function shiftText({ shiftName, shiftIn, shiftOut }: AttendanceRecord) {
  if (!shiftIn || !shiftOut) return shiftName
  const [from, to] = [shiftIn, shiftOut].map(clock => getTime(`2000-01-01T${clock}`).split(' ')[0])
  return inOneLine(shiftName, `${from} ${t('to')} ${to}`)
}

/** Minutes as a duration: 00:45, 1:05, 25:00 */
export function getHours(minutes: number) {
  const rest = String(minutes % 60).padStart(2, '0')
  return minutes < 60 ? `00:${rest}` : `${Math.floor(minutes / 60)}:${rest}`
}

/** (2:05 hrs extra) */
export const getExtraHours = (minutes: number) => `(${getHours(minutes)} ${t('hrs extra')})`

const day = 86_400_000

/** From one time of day to the next, as 7:45; an earlier end counts on the next day. */
export function workingHours(inTime: string, outTime: string) {
  const length = readDate(`01/01/2000 ${outTime}`).getTime() - readDate(`01/01/2000 ${inTime}`).getTime()
  return getDateTime(length < 0 ? length + day : length, { diff: true }).diff
}

/** The hours from one time of day to another, as short leave is measured; below zero where it counts backwards. */
export function calculateTime(first: string, second: string, isNightShift = false, isEarly = false) {
  const from = readDate(`01/01/2007 ${first}`).getTime()
  const to = readDate(`01/01/2007 ${second}`).getTime()
  const hours = (to - from) / 3_600_000
  if (isEarly || !isNightShift) return hours
  return hours + 24 > 24 ? hours : hours + 24
}
