import { addDays, type Day } from '#base/days'
import {
  type LeaveTypeDetails,
  leaveTypeChangeApi,
  type Stretch,
  type TypeAndTaker,
  updateSpecialLeaveDetails,
} from './leave.server'

/** A leave type's rules, once the server that judges the dates has what it needs for them. */
export async function readRules(asked: TypeAndTaker) {
  const rules = await leaveTypeChangeApi(asked)
  // The user has been told of a failure, and the form goes on.
  if (rules.specialLeaveDetails) await updateSpecialLeaveDetails(rules.specialLeaveDetails).catch(() => {})
  return rules
}

/** The days that a leave always lasts; 0 where the user chooses its end. */
export const fixedLength = (rules?: LeaveTypeDetails) =>
  rules?.isMaternityLeave ? Math.max(0, Math.floor(rules.maxDays)) : 0

interface Bounds {
  /** The optional holiday that is the leave's one day; empty until one is chosen. */
  holiday?: Day
  length?: number
  isByWholeDays?: boolean
}

/** The leave that follows from what was entered, in whatever order that was: one day where no last one was chosen. */
export function stretchOf(entered: Stretch, { holiday, length, isByWholeDays }: Bounds): Stretch {
  const fromDate = holiday ?? entered.fromDate
  const toDate = holiday ?? (length ? addDays(fromDate, length - 1) : entered.toDate || fromDate)
  if (holiday !== undefined || isByWholeDays)
    return { fromDate, toDate, fromPart: 'Full Day', toPart: 'Full Day' }
  const { fromPart, toPart } = entered
  if (!toDate || toDate === fromDate) return { fromDate, toDate, fromPart, toPart: fromPart }
  // A longer leave can't begin with a morning, nor end with an afternoon.
  return {
    fromDate,
    toDate,
    fromPart: fromPart === 'First Half' ? 'Full Day' : fromPart,
    toPart: toPart === 'Second Half' ? 'Full Day' : toPart,
  }
}
