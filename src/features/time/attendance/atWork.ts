import { now } from '#base/clock'
import { readDate } from '#base/dates'
import { addDays, today } from '#base/days'
import { type Day, freshToday, type Month, monthOf } from './store'

export const swipesOf = (day?: Day) =>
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

/** Today; the next day where that has punches already: the phone is in a time zone behind the company's. */
function newestDay({ days }: Month) {
  const next = days.get(addDays(today(), 1))
  return next?.swipes.length ? next : days.get(today())
}

/**
 * The day at work as the server has it; a shift may go on after midnight. Only the employee knows whether they are in
 * where `isIn` is missing. `last` is the latest punch, also where it ended yesterday's shift.
 */
export async function dayAtWork() {
  const day = newestDay(await freshToday())
  const last = swipesOf(day).at(-1)
  if (last) return { day, last, isIn: last.type && last.type === 'In' }
  const before = await readYesterday().catch(() => undefined)
  const isIn = !!before && isStillOn(before, day)
  return { day: isIn ? before : day, last: swipesOf(before).at(-1), isIn }
}
