import { triggerBaseSurvey } from '#features/company/outside/survey'
import type { RawSwipe } from '#features/time/attendance/attendance.server'
import { dayAtWork } from '#features/time/attendance/atWork'
import { forgetMonths } from '#features/time/attendance/store'
import { addsTo } from '#server/servers'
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
  async watch(type) {
    const { punches: before } = await dayAtWork(60_000)
    const rows = async () => {
      forgetMonths()
      return (await dayAtWork()).punches
    }
    const isIt = (punch: RawSwipe) => !punch.type || types[punch.type] === type
    return { again: { ...addsTo(rows, isIt).again, before } }
  },
})
