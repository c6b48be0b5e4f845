import { loginFields } from '#base/identity'
import { coreDetails, firstTable } from '#features/approvals/approvals.server'
import { type ApprovalRecord, requestDay } from '#features/approvals/record'
import { first, id, list, map, type Read, record, text } from '#server/read'
import { timeOfDay } from '#server/readDates'
import { coreService, quiet } from '#server/servers'
import { shiftName } from '#ui/dayName'
import { punched, shifts } from '../../attendance.server'

/** One date of an application for outdoor duty or work from home. */
const outdoorEntry = record({
  SubID: text,
  Date: requestDay,
  OutdoorType: text,
  InTime: timeOfDay,
  OutTime: timeOfDay,
  /** Of a short leave. */
  Reason: text,
  Remarks: text,
})
export type OutdoorEntry = Read<typeof outdoorEntry>

export const getOutdoordata = coreDetails('getOutdoordata', firstTable(list(outdoorEntry)))

/** What goes in `XMLVariable1` where not all dates are accepted: the `SubID`s of both kinds, each with commas. */
export interface DatesDecision {
  ids: string
  rid: string
}

const punchTime = map(timeOfDay, punched)

/** A corrected day. */
const regularizedDay = record({
  Date: requestDay,
  Shift: shiftName,
  /** As the card readers took them. */
  ActualIn: punchTime,
  ActualOut: punchTime,
  /** As the employee asks for them. */
  Regin: timeOfDay,
  Regout: timeOfDay,
  Reason: text,
})
export type RegularizedDay = Read<typeof regularizedDay>

export const getRegularizedata = coreDetails(
  'getRegularizedata',
  map(record({ DO: record({ Response: first(first(regularizedDay)) }) }), ({ DO }) => DO.Response),
)

/** A day for which another shift is asked. */
const shiftChangeRequest = record({
  DATE: requestDay,
  ShiftName: shiftName,
  ScheduleIn: timeOfDay,
  ScheduleOut: timeOfDay,
  /** The name of the shift asked for. */
  AppShiftDesc: shiftName,
  Remarks: text,
})
export type ShiftChangeRequest = Read<typeof shiftChangeRequest>

/** The request, and the shifts that the approver may give instead. */
export const getShiftChangeRequest = coreDetails(
  'getShiftChangeRequest',
  record({ Table1: first(shiftChangeRequest), Table2: shifts }),
)

/** Time worked beyond the shift. */
const extraTimeRequest = record({
  Date: requestDay,
  Shift: shiftName,
  ActualIn: punchTime,
  ActualOut: punchTime,
  /** What the employee asks for, and why. */
  TotalRoundTime: timeOfDay,
  EmpRemarks: text,
  MinTime: map(timeOfDay, time => time ?? '00:00'),
  MaxTime: map(timeOfDay, time => time ?? '23:59'),
  /** "0": the approver keeps to the range. */
  ETRoundOffLowerHigher: text,
})
export type ExtraTimeRequest = Read<typeof extraTimeRequest>

const extraTimeTables = record({ Table1: list(extraTimeRequest), Table2: shifts })

export const getExtraTimeDetails = ({ id }: ApprovalRecord) =>
  coreService.post('get_extra_time_details', { ID: id, ...loginFields() }, extraTimeTables, quiet)

/** A weekly off that is to move to `WoDate`. */
const weeklyOffRequest = record({ Date: requestDay, WoDate: requestDay, AppShiftid: id, Remarks: text })
export type WeeklyOffRequest = Read<typeof weeklyOffRequest>

export const getWeeklyOffRequest = coreDetails('getWeeklyOffRequest', firstTable(first(weeklyOffRequest)))

/** What goes in `XMLVariable1` where the approver gives another day off; YYYY-MM-DD. */
export interface WeeklyOffDecision {
  date: string
}
