import { t } from '#base/translate'
import { sessionVars } from '#base/vars'
import { refusedAgain, somethingWrong } from '#server/errors'
import type { ChosenLeave } from './leave.server'

declare global {
  interface SessionVars {
    /** The leaves that were sent without a clear answer: they may have arrived. */
    unclearLeaves: ChosenLeave[]
  }
}

const isApart = (one: ChosenLeave) => (other: ChosenLeave) =>
  one.colleague !== other.colleague || one.toDate < other.fromDate || other.toDate < one.fromDate

export function noteUnclear(leave: ChosenLeave) {
  sessionVars.unclearLeaves = [...(sessionVars.unclearLeaves ?? []), leave]
}

/** The leave has got in: what was sent for its days before had not. */
export function forgetUnclear(leave: ChosenLeave) {
  sessionVars.unclearLeaves = sessionVars.unclearLeaves?.filter(isApart(leave))
}

/** Why a leave is refused: another try for the same days may be the cause. */
export const refusalOf = (leave: ChosenLeave, message: string) =>
  (sessionVars.unclearLeaves ?? []).every(isApart(leave))
    ? t(message || somethingWrong)
    : refusedAgain(message)
