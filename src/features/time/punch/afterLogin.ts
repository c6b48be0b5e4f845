import { pause } from '#base/scope'
import { sessionVars } from '#base/vars'
import { triggerBaseSurvey } from '#features/company/outside/survey'
import type { RawSwipe } from '#features/time/attendance/attendance.server'
import { dayAtWork } from '#features/time/attendance/atWork'
import { forgetMonths, tellOfChange } from '#features/time/attendance/store'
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
    const known = await dayAtWork(60_000)
    const ofNow = await Promise.race([dayAtWork(0), pause(1500)]).catch(() => {})
    const { punches: before, isIn } = ofNow ?? known
    const last = before.at(-1)?.type
    // One's own that has arrived late is found as such.
    const isOwn = sessionVars.unanswered?.has(type)
    const isDone = !isOwn && !!last && types[last] === type && isIn === (last === 'In')
    // The card doesn't know of it yet.
    if (isDone) tellOfChange()
    const rows = async () => {
      forgetMonths()
      return (await dayAtWork()).punches
    }
    const isIt = (punch: RawSwipe) => !punch.type || types[punch.type] === type
    return { isDone, again: { ...addsTo(rows, isIt).again, before } }
  },
})
