import { onceALogin } from '#base/once'
import { freshToday } from '#features/time/attendance/store'
import { soon } from '#ui/states'

let ready: Promise<unknown> = Promise.resolve()

const readToday = onceALogin(() => soon(freshToday()))

/** After a login the punch button has the line for itself. */
export const punchFirst = () => {
  ready = readToday()
}

/** For what nobody needs before: settles once the home page, if that is on show, knows how to punch. */
export const afterPunchButton = () => ready
