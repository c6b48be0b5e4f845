import { Happening } from '#frame/happening'

/** The user has given a gem. */
export const gemGiven = new Happening()
