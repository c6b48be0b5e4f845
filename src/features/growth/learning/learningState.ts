import { sessionVars } from '#session/vars'

/** What the learning pages hand each other; it ends with the login. */
export function learningState() {
  sessionVars.lms ??= {}
  return sessionVars.lms
}
