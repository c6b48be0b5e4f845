import { Happening } from './happening'

export type LoginKind = 'password' | 'proxy' | 'pin' | 'biometric' | 'sso' | 'kept' | 'link'

/** A login is complete, and has its token. */
export const loggedIn = new Happening<[kind: LoginKind, isPensioner: boolean]>()

/** A login leads to its first page. What was tapped before it leads on now: later, that page may hold what has come back. */
export const firstPageChosen = new Happening()
