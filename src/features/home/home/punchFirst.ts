import { onceALogin } from '#base/once'
import { settings } from '#base/settings'
import { dayAtWork } from '#features/time/attendance/atWork'
import { letPass } from '#frame/slot'
import { soon } from '#ui/states'

let ready: Promise<unknown> = Promise.resolve()

/** The button is drawn with the next frame. */
const drawn = () => new Promise(resolve => requestAnimationFrame(() => requestAnimationFrame(resolve)))

const readToday = onceALogin(() => soon(dayAtWork().then(drawn)))

/** After a login the punch button has the line for itself, until the home page is left. */
export function punchFirst(page: AbortSignal) {
  const left = new Promise(resolve => page.addEventListener('abort', resolve, { once: true }))
  ready = Promise.race([readToday(), left])
  // A phone has the code within the app.
  if (!settings.isDeviceReady) letPass(ready)
}

/** For what nobody needs before: settles once the home page, if that is on show, knows how to punch. */
export const afterPunchButton = () => ready
