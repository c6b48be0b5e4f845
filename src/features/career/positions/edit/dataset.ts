/*
 * Turns the stored dataset of a position into choices and current values for the form, and the
 * form's values back into what is sent. Nothing here loads or keeps anything; each function works
 * from its arguments alone. Ids are shown as text but sent as they came.
 */
import { escapedForXml } from '#server/dataSet'
import { asGiven, isSameId } from '#server/read'
import type { Master } from '#ui/masterList'
import type { Dataset } from './edit.server'

/**
 * `id` names the field that holds the group on a row, and `groupCode` is the text by which the
 * offered groups are told apart.
 */
export const groupKinds = [
  { id: 'attendanceGroupId', groupCode: 'Attendance Rule Group', placeholder: 'Select Attendance Group' },
  { id: 'leaveGroupId', groupCode: 'Leave Group', placeholder: 'Select Leave Group' },
  { id: 'calendarGroupId', groupCode: 'Calendar Group', placeholder: 'Select Calendar Group' },
] as const

export type GroupKind = (typeof groupKinds)[number]

const ofKind = ({ listPositionLeave }: Dataset, { groupCode }: GroupKind) =>
  listPositionLeave.filter(group => group.groupCode === groupCode)

/**
 * The general `groupId` goes first; where it is empty or 0, the id under the kind's own name is
 * used.
 */
export const datasetGroups = (dataset: Dataset, kind: GroupKind): Master[] =>
  ofKind(dataset, kind).map(group => ({
    value: String(group.groupId || group[kind.id]),
    label: group.groupDescription,
    searched: group.searched,
  }))

/** The position's group of a kind. One that is no longer offered stays, under its id. */
export function currentGroup(dataset: Dataset, kind: GroupKind): Master | undefined {
  // The last row with an id wins: 4, then 7, then 0 gives 7, as 0 and '' count as no group.
  const id = dataset.listPositionAttendance.map(current => current[kind.id]).findLast(Boolean)
  if (!id) return
  // An offered group may carry its id in either field, so both are tried.
  const group = ofKind(dataset, kind).find(one => isSameId(one[kind.id], id) || isSameId(one.groupId, id))
  return { value: String(id), label: group?.groupDescription || String(id) }
}

/** The chosen group's id as it came; '' where none is chosen. */
export function chosenGroupId(
  { listPositionLeave, listPositionAttendance }: Dataset,
  id: GroupKind['id'],
  chosen?: Master,
) {
  // The stored ids are among the candidates too, so a group that is no longer offered can still be
  // sent back as it came.
  const stored = listPositionAttendance.map(current => current[id])
  return asGiven(chosen?.value ?? '', [
    ...listPositionLeave.flatMap(group => [group.groupId, group[id]]),
    ...stored,
  ])
}

/**
 * Rows can hold several modes each: "2|10" and "" give "2" and "10".
 */
export const currentModes = ({ listPositionAttendance }: Dataset) =>
  listPositionAttendance.flatMap(({ attendanceMode }) => attendanceMode.split('|')).filter(Boolean)

/** "2|10" */
export const modesText = (ids: string[]) => [...new Set(ids)].sort((a, b) => Number(a) - Number(b)).join('|')

export const modesCaption = (names: string[]) =>
  names.map(name => name.replace(',', ' ')).join(', ') || 'Select Attendance Mode'

/**
 * Each role becomes a quoted piece of XML of its own, joined by commas; no roles give ''. Both
 * codes are escaped, so that a character such as & does not break the XML.
 */
export const rolesText = (positionCode: string, roleIds: string[]) =>
  roleIds
    .map(
      id =>
        `"<root><positioncode>${escapedForXml(positionCode)}</positioncode><roleid>${escapedForXml(id)}</roleid></root>"`,
    )
    .join(',')
