/*
 * Turns the server's replies about shifts and patterns into one shape, a failure flag with a
 * message for the user.
 */
import { t } from '#base/translate'
import type { SavedRow, ShiftCounts } from './actions.server'

/** What came of a change that the server has handled. */
export interface RosterResult {
  isFailed: boolean
  message: string
}

export function shiftResult(reply: ShiftCounts): RosterResult {
  // The order matters: the first detail's reason makes it a failure even if some passed. With 0
  // passed and 3 failed it is a failure, with 5 and 2 a success that mentions both, with 0 and 0 a
  // plain success.
  const { ShiftAssignPass: passed, shiftAssignFail: failed, ShiftAssignFailDetail: details } = reply
  const reason = details[0]?.ErrorMessage
  if (reason) return { isFailed: true, message: reason }
  if (failed && !passed) return { isFailed: true, message: `Fail to assign shift ${failed} employees` }
  if (!passed) return { isFailed: false, message: 'Shift assign successfully' }
  const rest = failed ? ` and fail to assign shift${failed} employees` : '.'
  return { isFailed: false, message: `Shift assign successfully to ${passed} employees${rest}` }
}

export function patternResult({ SAVEFLAG, Message }: SavedRow): RosterResult {
  // Only 0 counts as failure; a missing flag does not.
  const isFailed = SAVEFLAG === 0
  return { isFailed, message: t(Message || (isFailed ? 'Nothing was saved.' : 'The pattern was applied.')) }
}

/** The same as the second step, after a rate card has changed. */
export const afterRateCard = ({ isFailed, message }: RosterResult): RosterResult => ({
  isFailed,
  message:
    t(isFailed ? 'Rate Card applied successfully but ' : 'Rate Card applied successfully and ') + message,
})
