import { readDate } from '#base/dates'
import { triggerBaseSurvey } from '#features/company/outside/survey'
import { dayAtWork } from '#features/time/attendance/atWork'
import { attendanceChanged } from '#features/time/attendance/store'
import type { Way } from './punch'
import { punchInOutAfterLogin, uploadSelfie } from './punch.server'

/** How somebody punches who is logged in. */
export const afterLogin: Way = {
  survey: () => triggerBaseSurvey('punchInOut'),
  send: punchInOutAfterLogin,
  storeSelfie: form => uploadSelfie('uploadSelfieAfterLogin', form),
  async lastPunch() {
    attendanceChanged()
    const { last } = await dayAtWork()
    const types = { In: 'PUNCHIN', Out: 'PUNCHOUT' } as const
    return last && { type: last.type && types[last.type], time: readDate(last.date).getTime() }
  },
}
