/*
 * Reads what the details of a position and its holder show. `ask` makes the functions that need
 * only a position code; requests keyed by an employee or a group are written out. Answers are
 * brought into shape here: where a header has no row, a blank record stands in, and doubled rows
 * are merged, so the tabs can draw without checking for either.
 */
import { user } from '#base/user'
import {
  asIs,
  first,
  inside,
  list,
  map,
  named,
  type Read,
  type Reader,
  record,
  rowsWith,
  text,
  yes,
} from '#server/read'
import { day } from '#server/readDates'
import { type Asked, microService, orNone } from '#server/servers'
import { firstOfEach } from '../doubles'
import { inPlace } from '../positions.server'
import { attributes } from '../units/units.server'

const date = day('YYYY-MM-DD')

/**
 * Makes a reading function from a key and a reader. `more` holds fixed fields of the request; as
 * it is spread last, a `PositionCode` in it would win over the argument. To give `asked` alone,
 * pass `{}` for `more`.
 */
const ask =
  <Key extends string, T, Wanted>(
    key: Key,
    reader: Reader<T, Wanted>,
    more: object = {},
    asked: Asked = inPlace,
  ) =>
  (PositionCode: string) =>
    microService.get(key, { PositionCode, ...more }, reader, asked)

const positionDetails = record({
  empCode: text,
  /** What the company calls an employee's code. */
  empCodeLable: text,
  email: text,
  connumber: text,
  manager: text,
  reportingPositionCode: text,
})

/**
 * Without a row, the reader is run on an empty object. The result has all the fields, so
 * `personalTab` can read them directly.
 */
export const getPositionCodePOSEMpDetails = ask(
  'getPositionCodePOSEMpDetails',
  map(first(positionDetails), row => row ?? positionDetails({})),
  { SetCode: 0 },
)

/**
 * Has no blank record to fall back on, so the result may be undefined and callers read it with
 * `?.`.
 */
export const getPositionCodeEmployeePersonalInfo = (EmployeeCode: string) =>
  microService.get(
    'getPositionCodeEmployeePersonalInfo',
    { EmployeeCode, MyTeam: 0 },
    first(record({ gender: text, dateOfBirth: date, dateOfJoining: date })),
    orNone,
  )

export const getPositionCodeRoleholderHistory = ask(
  'getPositionCodeRoleholderHistory',
  list(
    record({
      code: text,
      name: text,
      employeePhoto: text,
      fromDate: date,
      toDate: date,
      duration: text,
      remarks: text,
    }),
  ),
)

const role = record({ positioncode: text, roleid: text, roledescription: text, applicable: text })

/** Every role that there is, and whether the position has it. */
export async function getPositionRoleAndAccess(positionCode: string) {
  const fetchRows = ask('getPositionRoleAndAccess', rowsWith('roleid', role), { SetCode: 1 })
  const rows = await fetchRows(positionCode)
  // A role can come in several rows, also for other positions. What is held must be taken from all
  // rows before doubles are dropped: if the first row of role 3 belongs to another position and
  // the second to this one with "A", looking at the first alone would miss it.
  const held = rows.filter(row => row.positioncode === positionCode && row.applicable === 'A')
  return firstOfEach(rows, ({ roleid }) => roleid).map(({ roleid, roledescription }) => ({
    id: roleid,
    name: roledescription,
    isHeld: held.some(row => row.roleid === roleid),
  }))
}

export const getPositionAttributeDetails = ask('getPositionAttributeDetails', attributes, { SetCode: 2 })

export const getPositionCodeEmpLevelAttribute = (Employeecode: string) =>
  microService.get('getPositionCodeEmpLevelAttribute', { Employeecode }, attributes, inPlace)

/**
 * The ids are read as text. An empty one means there is no group, and a filled one goes back to
 * the server in `getPositionCodeGroupDeatils`.
 */
const groupHeader = record({
  attendanceGroup: text,
  attendanceModes: text,
  leaveGroupId: text,
  leaveGroup: text,
  calendarGroupId: text,
  calendarGroup: text,
})

export const getPositionCodGroupHeader = ask(
  'getPositionCodGroupHeader',
  map(first(groupHeader), row => row ?? groupHeader({})),
  {},
  orNone,
)

/**
 * One reader for both kinds of group: `attributesTab` takes `groupDescDetails` for a leave group
 * and `groupDesc` for a calendar group.
 */
const groupDetails = record({
  groupDescDetails: rowsWith('leavetypedescription', record({ leavetypedescription: text })),
  groupDesc: list(record({ type: text, week: text, wodays: text })),
})

export const getPositionCodeGroupDeatils = (
  PositionCode: string,
  GroupName: 'leavegroup' | 'calendargroup',
  GroupId: string,
) =>
  microService.get(
    'getPositionCodeGroupDeatils',
    { SignUpId: user?.signUpID ?? '', PositionCode, CountryId: 47, GroupName, GroupId },
    groupDetails,
    orNone,
  )

const place = record({
  locationAlias: text,
  geoRange: text,
  rangeInKM: text,
  punchin: yes,
  punchOut: yes,
  login: yes,
  fromDate: date,
  toDate: date,
})
export type HolderPlace = Read<typeof place>

export const getPositionCodeGeoLocation = ask('getPositionCodeGeoLocation', list(place), {}, orNone)

/**
 * These places have the same fields as those above, but come inside `positionLocationconfig`
 * instead of as a plain list.
 */
export const getPositionCodeEmployeeLocation = ask(
  'getPositionCodeEmployeeLocation',
  inside('positionLocationconfig', list(place)),
)

/**
 * Sets both which fields are compared for doubles and how many approvers a module gets. An
 * approver's index is the level less one.
 */
export const approvalLevels = [1, 2, 3, 4, 5, 6]

/**
 * Gives one field of a raw row without converting it, so 1 and "1" stay different when doubles are
 * sought. Where text is wanted, the caller converts it.
 */
const valueOf = (row: unknown, name: string) => record({ value: named(name, asIs) })(row).value

/**
 * Three fields and two for each of six levels, 15 in all. Both fields of a level count, as either
 * may be shown: `approverdata1` if it has text, otherwise `approver1`.
 */
const pathFields = [
  'module',
  'modulecode',
  'positioncode',
  ...approvalLevels.flatMap(level => [`approver${level}`, `approverdata${level}`]),
]

/** A module with its approver at each level. Only rows that agree in value and type are doubles. */
export const approvalPath = map(list(asIs), rows =>
  firstOfEach(rows, row => pathFields.map(name => valueOf(row, name))).map(row => ({
    module: text(valueOf(row, 'module')) || text(valueOf(row, 'modulecode')),
    approvers: approvalLevels.map(
      level => text(valueOf(row, `approverdata${level}`)) || text(valueOf(row, `approver${level}`)),
    ),
  })),
)

export const getPositionApproverAllModule = ask('getPositionApproverAllModule', approvalPath, {}, orNone)
