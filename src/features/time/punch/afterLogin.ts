import { triggerBaseSurvey } from '#features/company/outside/survey'
import { dayAtWork, newPunch } from '#features/time/attendance/atWork'
import { forgetMonths } from '#features/time/attendance/store'
import type { PunchWay } from './punch'
import { punchInOutAfterLogin, uploadSelfie } from './punch.server'

const types = { In: 'PUNCHIN', Out: 'PUNCHOUT' } as const

/** How somebody punches who is logged in. */
export const afterLogin = (onSent: () => void): PunchWay => ({
  survey: () => triggerBaseSurvey('punchInOut'),
  send(punch) {
    onSent()
    return punchInOutAfterLogin(punch)
  },
  storeSelfie: form => uploadSelfie('uploadSelfieAfterLogin', form),
  async watch() {
    const before = await dayAtWork(60_000)
    return async type => {
      forgetMonths()
      const added = newPunch(before.punches, (await dayAtWork()).punches)
      return !!added && (!added.type || types[added.type] === type)
    }
  },
})
