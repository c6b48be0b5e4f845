/*
 * Asks the server for one day of the user's team, as counts for each shift with leave by stage,
 * and as pages of the people themselves. Each answer passes through a reader that declares its
 * shape, and the exported types are derived from those readers, so a change to a reader changes
 * its type too.
 */
import type { Day } from '#base/days'
import { count, list, oneOf, type Read, record, rowsWith, text } from '#server/read'
import { timeOfDay } from '#server/readDates'
import { microService, orNone } from '#server/servers'
import { shiftName } from '#ui/dayName'

/**
 * `getMyTeamData` sends this whatever shift is chosen on the screen, so narrowing the people to
 * one shift is left to its caller.
 */
export const allShifts = '-1'
export const teamPageSize = 50

const shift = record({
  shiftID: text,
  shiftName,
  inTime: timeOfDay,
  outTime: timeOfDay,
  present: count,
  absent: count,
  leave: count,
  wo: count,
  ho: count,
})

const teamDay = record({
  shifts: rowsWith('shiftID', shift),
  plannedLeave: count,
  appliedLeave: count,
  approvedLeave: count,
  finalAcceptance: count,
})
export type TeamDay = Read<typeof teamDay>

/** The team's counts for each shift of a day, and its leave by stage. */
export const getShiftDetail = (date: Day, signal: AbortSignal) =>
  microService.get('getMyTeamShiftDetail', { Date: date }, teamDay, { ...orNone, signal })

const member = record({
  employeeCode: text,
  employeeName: text,
  employeePhoto: text,
  shiftName,
  attStatus: oneOf('present', 'absent', 'leave', 'wo', 'ho'),
  inTime: timeOfDay,
  outTime: timeOfDay,
})
export type AttendingMember = Read<typeof member>

/** Pages count from 1. */
export const getMyTeamData = (date: Day, PageIndex: number, signal: AbortSignal) =>
  microService.get(
    'getMyTeamData',
    { Date: date, shiftId: allShifts, PageIndex, PageSize: teamPageSize, AttStatus: '' },
    list(member),
    { ...orNone, signal },
  )
