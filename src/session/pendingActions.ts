import { sessionSignal } from '#base/scope'
import { sessionVars } from '#base/vars'
import { header } from '#frame/header'
import { count, list, type Read, record, text } from '#server/read'
import { microService, orNone } from '#server/servers'

/** A request that waits for the user's decision. */
const pendingAction = record({
  requestId: text,
  employeeName: text,
  employeePhoto: text,
  requestDescription: text,
})
export type PendingAction = Read<typeof pendingAction>

/** How many requests wait for the user, and the newest of them. */
const pendingActions = record({ count, latest: list(pendingAction) })
export type PendingActions = Read<typeof pendingActions>

declare global {
  interface SessionVars {
    /** The last answer. */
    pendingActions: PendingActions
  }
}

/** When it was last counted, and in which login. */
let counted: { at: number; login: AbortSignal } | undefined

/** Counts anew what waits for the user; to be called after every decision and application. */
export async function updateNotificationCount() {
  const asked = { at: Date.now(), login: sessionSignal() }
  counted = asked
  const pending = await microService.get('getPendingActions', undefined, pendingActions, orNone)
  // A late answer may be older than a decision.
  if (counted === asked) {
    sessionVars.pendingActions = pending
    header.set({ pendingActions: pending.count })
  }
  return pending
}

/** The same for a count that is older than so many ms. */
export function countAgain(age: number) {
  if (counted && !counted.login.aborted && Date.now() - counted.at >= age)
    updateNotificationCount().catch(() => {})
}
