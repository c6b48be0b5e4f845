/*
 * Supplies the steps of a punch for somebody logged in, and reads today's swipes in order of time.
 */
import { readDate } from '../../frame/dates'
import { attendanceChanged, freshToday, today } from '../attendance/store'
import { triggerBaseSurvey } from '../outside/survey'
import type { Way } from './punch'
import { punchInOutAfterLogin, uploadSelfie } from './punch.server'

/** Today as the server has it, the earliest punch first. */
export async function readToday() {
  const day = (await freshToday()).days.get(today())
  // Sorts a copy, so the stored day keeps its order. A day without swipes gives an empty list.
  const swipes = [...(day?.swipes ?? [])].sort((one, other) => one.date.localeCompare(other.date))
  return { record: day?.record, swipes }
}

/** How somebody punches who is logged in. */
export const afterLogin: Way = {
  survey: () => triggerBaseSurvey('punchInOut'),
  send: punchInOutAfterLogin,
  storeSelfie: form => uploadSelfie('uploadSelfieAfterLogin', form),
  async lastPunch() {
    attendanceChanged()
    const last = (await readToday()).swipes.at(-1)
    // Every type but 'In' counts as PUNCHOUT; with no swipe today the result is undefined.
    return last && { type: last.type === 'In' ? 'PUNCHIN' : 'PUNCHOUT', time: readDate(last.date).getTime() }
  },
}
