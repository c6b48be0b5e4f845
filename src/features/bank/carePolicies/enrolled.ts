import { Happening } from '#base/happening'

/** An enrolment of the user was begun, changed or confirmed. */
export const enrolled = new Happening()
