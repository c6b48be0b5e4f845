/*
 * Reads and saves what the popups for editing a position work on: attributes, approval path, and
 * groups with modes and roles. The readers check the answers, and the exported types are derived
 * from them, so a changed reader changes its type as well. Saves share one post that gives a
 * refusal back as an outcome, so a caller has to look at the result and cannot count on an error
 * being thrown.
 */
import {
  both,
  count,
  type Id,
  id,
  list,
  outcome,
  type Read,
  type Reader,
  record,
  rowsWith,
  text,
} from '#server/read'
import { microService } from '#server/servers'
import { searchedIn } from '#ui/masterList'
import { inPlace } from '../positions.server'
import type { SentUnit } from '../units/chosenUnits'

/** The popup tells a refusal in its own way. */
const save = (key: string, body: object) => microService.post(key, body, outcome, { anyCode: true })
export type Saved = Awaited<ReturnType<typeof save>>

export const savePositionAttributes = (PositionCode: string, attributes: SentUnit[]) =>
  save('savePositionAttributes', { PositionCode, attributes })

export const saveEmployeeAttributeDataset = (EmployeeCode: string, attributes: SentUnit[]) =>
  save('saveEmployeeAttributeDataset', { EmployeeCode, attributes })

/** One approver of one module at one level. */
const pathEntry = record({
  moduleCode: text,
  /** The sub-type, for a module that has them. */
  claimtypeid: id,
  levelid: count,
  empPositionCode: text,
  /** The approver's. */
  positioncode: text,
  mgrname: text,
  employeecode: text,
})
export type PathEntry = Read<typeof pathEntry>

const approvalPath = record({
  modules: rowsWith('screenCode', record({ screenCode: text, screenName: text })),
  subTypes: rowsWith('typeId', record({ module: text, typeId: id, typeName: text })),
  approvers: rowsWith('positioncode', pathEntry),
})
export type ApprovalPath = Read<typeof approvalPath>

export const getPositionApprovalPath = (PositionCode: string) =>
  microService.get('getPositionApprovalPath', { PositionCode }, approvalPath, inPlace)

export const savePositionApprovalPath = (PositionCode: string, selectedManagerArr: PathEntry[]) =>
  save('savePositionApprovalPath', { PositionCode, selectedManagerArr })

const groupIds = { attendanceGroupId: id, leaveGroupId: id, calendarGroupId: id }

/**
 * Adds `searched` while the answer is read, so a list can be filtered at each keystroke without
 * building the text of its rows again.
 */
const searchable = <T extends object, Wanted>(row: Reader<T, Wanted>) =>
  both(row, value => ({ searched: searchedIn(value) }))

const dataset = record({
  listPositionLeave: list(
    searchable(record({ groupCode: text, groupId: id, groupDescription: text, ...groupIds })),
  ),
  /** What the position has now. Its modes are ids with "|" between them. */
  listPositionAttendance: list(record({ ...groupIds, attendanceMode: text })),
  listAttendanceMode: rowsWith('id', searchable(record({ id: text, modeDescription: text }))),
})
export type Dataset = Read<typeof dataset>

export const getPositionDataset = (PositionCode: string) =>
  microService.get('getPositionDataset', { PositionCode }, dataset, inPlace)

export interface GroupUpdate {
  PositionCode: string
  /**
   * Here the ids end in "ID", in the dataset in "Id": a row that was read cannot be spread into an
   * update as it is.
   */
  attendanceGroupID: Id
  leaveGroupID: Id
  calendarGroupID: Id
  /**
   * Ids joined by "|", as in "2|10". It may be left out: edit.test.ts expects the stored modes to
   * stay where the server did not tell them.
   */
  attendanceMode?: string
  /** The roles. */
  xmlString: string
}

export const updatePositionGroups = (update: GroupUpdate) => save('updatePositionGroups', update)
