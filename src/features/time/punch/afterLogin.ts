import { triggerBaseSurvey } from '#features/company/outside/survey'
import type { RawSwipe } from '#features/time/attendance/attendance.server'
import { dayAtWork, newPunch } from '#features/time/attendance/atWork'
import { forgetMonths } from '#features/time/attendance/store'
import type { PunchWay } from './punch'
import { punchInOutAfterLogin, uploadSelfie } from './punch.server'

const types = { In: 'PUNCHIN', Out: 'PUNCHOUT' } as const

/** How somebody punches who is logged in, and has `seen` these punches. */
export const afterLogin = (onSent: () => void, seen?: RawSwipe[]): PunchWay => ({
  survey: () => triggerBaseSurvey('punchInOut'),
  send(punch) {
    onSent()
    return punchInOutAfterLogin(punch)
  },
  storeSelfie: form => uploadSelfie('uploadSelfieAfterLogin', form),
  async watch(type) {
    const before = seen ?? (await dayAtWork(60_000)).punches
    return async () => {
      forgetMonths()
      const added = newPunch(before, (await dayAtWork()).punches)
      // Who has punched the other way since means a new one.
      return !!added && (!added.type || types[added.type] === type)
    }
  },
})
