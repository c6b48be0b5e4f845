import { now } from '#base/clock'
import { readDate } from '#base/dates'
import { addDays, today } from '#base/days'
import { triggerBaseSurvey } from '#features/company/outside/survey'
import { attendanceChanged, type Day, dayAtWork, freshToday, monthOf } from '#features/time/attendance/store'
import type { Way } from './punch'
import { punchInOutAfterLogin, uploadSelfie } from './punch.server'

const swipesOf = (day?: Day) =>
  [...(day?.swipes ?? [])].sort((one, other) => one.date.localeCompare(other.date))

async function readYesterday() {
  const yesterday = addDays(today(), -1)
  const [year, month] = yesterday.split('-').map(Number)
  return (await monthOf(year!, month!)).days.get(yesterday)
}

const minutesOf = (clock: string) => {
  const [hours, minutes] = clock.split(':').map(Number)
  return hours! * 60 + minutes!
}

/** A day off may come with midnight as its start and its end. */
function shiftOf(day?: Day) {
  const { shiftIn, shiftOut } = day?.record ?? {}
  if (!shiftIn || !shiftOut || shiftIn === shiftOut) return undefined
  return { from: minutesOf(shiftIn), to: minutesOf(shiftOut) }
}

/**
 * Whether somebody who came yesterday may still be at work: until the middle between that shift and the next one.
 * Nothing where the server names no shift, or no direction of the last punch.
 */
function isStillOn(yesterday: Day, today?: Day) {
  const last = swipesOf(yesterday).at(-1)
  if (!last || last.type === 'Out') return false
  const shift = shiftOf(yesterday)
  if (!last.type || !shift) return undefined
  const end = shift.to < shift.from ? shift.to : shift.to - 1440
  const next = shiftOf(today) ?? shift
  return minutesOf(readDate(now()).toTimeString()) < (end + next.from) / 2
}

/**
 * The day at work as the server has it, the earliest punch first; a shift may go on after midnight. Only the employee
 * knows whether they are in where `isIn` is missing.
 */
export async function readToday() {
  const day = dayAtWork(await freshToday())
  const swipes = swipesOf(day)
  const last = swipes.at(-1)
  if (last) return { record: day?.record, swipes, isIn: last.type && last.type === 'In' }
  const before = await readYesterday().catch(() => undefined)
  const isIn = !!before && isStillOn(before, day)
  return isIn
    ? { record: before.record, swipes: swipesOf(before), isIn }
    : { record: day?.record, swipes, isIn }
}

/** How somebody punches who is logged in. */
export const afterLogin: Way = {
  survey: () => triggerBaseSurvey('punchInOut'),
  send: punchInOutAfterLogin,
  storeSelfie: form => uploadSelfie('uploadSelfieAfterLogin', form),
  async lastPunch() {
    attendanceChanged()
    const last = (await readToday()).swipes.at(-1)
    const types = { In: 'PUNCHIN', Out: 'PUNCHOUT' } as const
    return last && { type: last.type && types[last.type], time: readDate(last.date).getTime() }
  },
}
