/*
 * Holds the requests that plan shifts, patterns, weekly offs and rate cards, each paired with a
 * reader that turns the reply into a typed value. A roster target says for whom and for which
 * days; `planned` turns it into the fields that the three roster changes share. Requests that
 * change something go out with `setting`, those that only fetch with `quiet`. The types of the
 * replies are derived from the readers, so both change together.
 */
import { loginFields } from '#base/identity'
import {
  count,
  first,
  type Id,
  id,
  inside,
  json,
  list,
  map,
  number,
  optional,
  type Read,
  record,
  rowsWith,
  text,
  unread,
} from '#server/read'
import { timeOfDay } from '#server/readDates'
import { coreService, harmless, microService, otherService, quiet } from '#server/servers'
import { shiftName } from '#ui/dayName'
import { type Days, sentDays } from '../roster.server'

/** For whom something is planned, and for which days. */
export interface RosterTarget {
  /** Joined by ","; the teams' ids where `from` is "team". */
  employeesCode: string
  /**
   * Counts teams where `from` is "team". It serves the texts on the screen and goes into none of
   * the requests here.
   */
  numberOfEmployees: number
  /** The roster page, one employee's page, or the teams' page. */
  from: 'genericUser' | 'specificUser' | 'team'
  days: Days
}

const setting = { ...quiet, ...harmless }

/**
 * The login fields come last and would win over a field of the same name before them.
 */
const planned = ({ employeesCode, from, days }: RosterTarget) => ({
  EmployeeCodes: employeesCode,
  from,
  ...sentDays(days),
  ...loginFields(),
})

/**
 * One reply can hold both outcomes: of two people, one may get the shift while the other is
 * refused with a message.
 */
const shiftCounts = record({
  ShiftAssignPass: count,
  shiftAssignFail: count,
  ShiftAssignFailDetail: list(record({ ErrorMessage: text })),
})
export type ShiftCounts = Read<typeof shiftCounts>

export const applyRosterShift = (target: RosterTarget, ShiftId: Id) =>
  coreService.post('applyRosterShift', { ...planned(target), ShiftId }, shiftCounts, setting)

/**
 * `ShiftIDWO` and `OrderNo` together name a place in the cycle, and `applyRosterPattern` sends
 * both for the shift to start with.
 */
const pattern = record({
  RosterCode: text,
  /** In the order of the cycle. */
  ShiftsList: list(record({ ShiftIDWO: id, OrderNo: id, ShiftName: shiftName })),
})
export type Pattern = Read<typeof pattern>

/**
 * Without `Table1` the result is undefined and not an error, so callers must expect no list at all
 * as well as an empty one.
 */
const patterns = map(
  record({ Table1: optional(record({ PatternsList: rowsWith('RosterCode', pattern) })) }),
  ({ Table1 }) => Table1?.PatternsList,
)

export const getRosterPatterns = () => coreService.post('getRosterPatterns', loginFields(), patterns, quiet)

const weeklyOffPattern = record({ RosterCode: text, Combination: text })
export type WeeklyOffPattern = Read<typeof weeklyOffPattern>

const weeklyOffPatterns = map(
  record({ Table1: optional(record({ WoPatternsList: rowsWith('RosterCode', weeklyOffPattern) })) }),
  ({ Table1 }) => Table1?.WoPatternsList,
)

export const getRosterWoPatterns = () =>
  coreService.post('getRosterWoPatterns', loginFields(), weeklyOffPatterns, quiet)

/** A `SAVEFLAG` of 0 says that nothing was saved. */
const savedRow = record({ SAVEFLAG: number, Message: text })
export type SavedRow = Read<typeof savedRow>

/**
 * Of the rows in `Table1` only the first is read, so the result speaks for the whole request and
 * not for each person.
 */
const saved = inside('Table1', first(savedRow))

/** The cycle runs on from `start`. */
export const applyRosterPattern = (
  target: RosterTarget,
  RosterCode: string,
  start?: Pattern['ShiftsList'][number],
) =>
  coreService.post(
    'applyRosterPattern',
    { ...planned(target), RosterCode, ShiftIDWO: start?.ShiftIDWO, OrderNo: start?.OrderNo },
    saved,
    setting,
  )

export const applyRosterWoPattern = (target: RosterTarget, RosterCode: string) =>
  coreService.post('applyRosterWoPattern', { ...planned(target), RosterCode }, saved, setting)

/**
 * `payGroupMaster` lists the cards that can be given, `employeePayGroup` those that people have
 * now.
 */
const rateCards = record({
  payGroupMaster: rowsWith('payGroupID', record({ payGroupID: id, payGroupDescription: text, comboID: id })),
  /** The present cards. */
  employeePayGroup: list(record({ employeeCode: text, payGroupID: id, payGroupDescription: text })),
})
export type RateCards = Read<typeof rateCards>

/** A refusal doesn't say that people have no card. */
export const getRateCards = ({ employeesCode }: RosterTarget) =>
  microService.post('getRateCards', { employeeCodes: employeesCode }, rateCards, {
    ...quiet,
    zeroIsNone: false,
  })

/**
 * Takes a whole row of `payGroupMaster`, because the request needs both of its ids. The reply's
 * content is left unread, so only a failing call tells that the card wasn't changed.
 */
export const changeRateCard = (
  { employeesCode, from }: RosterTarget,
  { payGroupID, comboID }: RateCards['payGroupMaster'][number],
) =>
  microService.post(
    'changeRateCard',
    { employeeCodes: employeesCode, from, payGroupID, comboID },
    unread,
    setting,
  )

const shiftTimes = record({ InTime: timeOfDay, OutTime: timeOfDay })
export type ShiftTimes = Read<typeof shiftTimes>

/**
 * Any code but 1 gives undefined, and the popup then leaves the line for the times blank.
 */
const shiftDetails = map(record({ Code: count, Table1: json(first(shiftTimes)) }), ({ Code, Table1 }) =>
  Code === 1 ? Table1 : undefined,
)

const portal = otherService('_baseurl', 'setHeaderOfAjaxCall')

/**
 * `ID` is the shift's `sentId`, as the popup passes it, and not the `ShiftId` by which a shift is
 * chosen.
 */
export const getShiftDetails = (ID: Id) =>
  portal('getShiftDetails', { body: { TransType: 'GetShiftDetailsonId', ID } }, shiftDetails, quiet)
