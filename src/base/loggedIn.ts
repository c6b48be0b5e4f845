import { Happening } from './happening'

export type LoginKind = 'password' | 'proxy' | 'pin' | 'biometric' | 'sso' | 'kept' | 'link'

/** A login is complete, and has its token. */
export const loggedIn = new Happening<[kind: LoginKind, isPensioner: boolean]>()
