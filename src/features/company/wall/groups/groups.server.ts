import { RequestError } from '#server/errors'
import { formWith } from '#server/formWith'
import {
  isFullPage,
  map,
  named,
  number,
  optional,
  type Read,
  record,
  rowsWith,
  text,
  unread,
  yes,
} from '#server/read'
import { day } from '#server/readDates'
import { addsTo, harmless } from '#server/servers'
import { wallService } from '../wallService'
import type { GroupDraft } from './groupDraft'

const group = { groupID: text, groupName: text, groupImage: text }

const ownGroup = record({ ...group, description: text, memberCount: number, isApprover: optional(yes) })
export type OwnGroup = Read<typeof ownGroup>

/** The groups to which the user belongs. */
export const getGroupList = () => wallService.list('getGroupList', undefined, rowsWith('groupID', ownGroup))

/** To choose one from. */
export const groupChoices = (groups: OwnGroup[] = []) =>
  groups.map(({ groupID, groupName }) => ({ value: groupID, label: groupName }))

const listSize = 100

/** The wall's first hundred groups. */
export const searchGroupListOnSocialWall = () =>
  wallService.list(
    'searchGroupListOnSocialWall',
    { PageNo: 1, SearchDate: '', PageSize: listSize, Sorting: 1, SortOrder: 0 },
    rowsWith('groupID', record(group)),
  )

/** A full list may lack a new one. */
async function allGroups() {
  const groups = await searchGroupListOnSocialWall()
  if (isFullPage(groups, listSize)) throw new RequestError('')
  return groups
}

/** One without a name shows the code. */
const people = rowsWith(
  'value',
  record({
    value: named(['employeeCode', 'empCode'], text),
    label: named(['employeeName', 'employeeCode', 'empCode'], text),
  }),
)

const unit = record({
  value: named('attributeTypeUnitID', text),
  label: named('attributeTypeUnitDescription', text),
})
export type Named = Read<typeof unit>

/** A kind of attribute, and those of its units whose people belong to the group. */
const attribute = record({
  value: named('attributeTypeId', text),
  label: named('attributeTypeDescription', text),
  units: rowsWith('value', unit),
})
export type AddedAttribute = Read<typeof attribute>

const groupDetails = record({
  ...group,
  description: optional(text),
  startDate: day('YYYY-MM-DD'),
  endDate: day('YYYY-MM-DD'),
  addedAttributes: named('attributes', optional(rowsWith('value', attribute))),
  members: optional(people),
  admins: optional(people),
  approvers: optional(people),
})
export type GroupDetails = Read<typeof groupDetails>

/** One group, to be changed. */
export const searchGroupList = (groupID: string) =>
  wallService.get(
    'searchGroupList',
    { GroupId: Number(groupID) },
    map(groupDetails, found => ({ ...found, groupID })),
    {},
  )

/** What goes to a changed group only where the server has told of it, or something was entered. */
const mayStay = ['description', 'addedAttributes', 'members', 'admins', 'approvers'] as const

const listed = (entries: { value: string }[]) => entries.map(({ value }) => value).join(',')

/** Makes a new group, or changes this one. */
export function saveGroup(draft: GroupDraft, changed?: GroupDetails) {
  const attributes = draft.addedAttributes.map(({ value, units }) => ({
    attributeTypeId: value,
    attributeTypeUnitIDs: listed(units),
  }))
  const form = formWith({
    action: changed ? 'U' : 'A',
    groupID: changed?.groupID ?? 0,
    groupName: draft.name.trim(),
    description: draft.description.trim(),
    groupImage: draft.icon instanceof File ? draft.icon : '',
    // The icon stays as it was.
    groupImgFlag: draft.icon === (changed?.groupImage ?? ''),
    startDate: draft.startDate,
    endDate: draft.endDate,
    addedAttributes: JSON.stringify(attributes),
    members: listed(draft.members),
    admins: listed(draft.admins),
    approvers: listed(draft.approvers),
  })
  for (const name of mayStay) if (changed && !changed[name] && !draft[name].length) form.delete(name)
  const added = addsTo(allGroups, { groupName: draft.name })
  return wallService.post('saveGroup', form, unread, changed ? harmless : added)
}

export const deleteGroup = (groupID: string) =>
  wallService.post('deleteGroup', { GroupId: Number(groupID) }, unread, harmless)
