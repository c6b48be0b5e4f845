import { sessionVars } from '#base/vars'

declare global {
  /** Each feature declares its own fields. */
  interface LearningState {}
  interface SessionVars {
    lms: LearningState
  }
}

/** What the learning pages hand each other; it ends with the login. */
export function learningState() {
  sessionVars.lms ??= {}
  return sessionVars.lms
}
