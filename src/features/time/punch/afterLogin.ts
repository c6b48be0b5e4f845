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

const minutesOf = (clock = '') => {
  const [hours, minutes] = clock.split(':').map(Number)
  return hours! * 60 + minutes!
}

/** Whether somebody who came for the night may still be at work: until the middle between two such shifts. */
function isNightOn(day: Day) {
  const [from, to] = [minutesOf(day.record?.shiftIn), minutesOf(day.record?.shiftOut)]
  const isBefore = minutesOf(readDate(now()).toTimeString()) < (from + to) / 2
  return to < from && isBefore && swipesOf(day).at(-1)?.type === 'In'
}

/** The day at work as the server has it, the earliest punch first; a night shift's goes on after midnight. */
export async function readToday() {
  const day = dayAtWork(await freshToday())
  if (!day?.swipes.length) {
    const before = await readYesterday().catch(() => undefined)
    if (before && isNightOn(before)) return { record: before.record, swipes: swipesOf(before) }
  }
  return { record: day?.record, swipes: swipesOf(day) }
}

/** How somebody punches who is logged in. */
export const afterLogin: Way = {
  survey: () => triggerBaseSurvey('punchInOut'),
  send: punchInOutAfterLogin,
  storeSelfie: form => uploadSelfie('uploadSelfieAfterLogin', form),
  async lastPunch() {
    attendanceChanged()
    const last = (await readToday()).swipes.at(-1)
    return last && { type: last.type === 'In' ? 'PUNCHIN' : 'PUNCHOUT', time: readDate(last.date).getTime() }
  },
}
