import { Happening } from '#base/happening'

/** The user has given a gem. */
export const gemGiven = new Happening()
