/*
 * Answers the calls that show and change what is attached to a position: roles, punch modes, rule
 * groups, organisational units and the approval path. Most methods start by resolving the position
 * through `askedPosition` and then read or overwrite fields on that shared object, so a saved
 * change shows in the next read. The tables at the top are the only source of group, mode and
 * module names, while positions store just ids. Unit changes also go through `updateHolder`,
 * because the person in the position depends on them.
 */
import type { GroupUpdate, PathEntry } from '#features/career/positions/edit/edit.server'
import type { Id } from '#server/read'
import { todayOf } from '#suite/calendar'
import { type Company, nameOf } from '#suite/company'
import { inPart } from '#suite/sent'
import { type Answers, refuse } from '#suite/suite'
import {
  type Approval,
  askedPosition,
  holderOf,
  mustBeAdmin,
  positionHeldBy,
  positionOf,
  updateHolder,
  workersLeave,
} from './store'
import { changedUnits } from './units'

const roles: Record<number, string> = { 1: 'Employee', 2: 'Manager', 3: 'Report viewer', 4: 'Roster planner' }

const modes: Record<number, string> = {
  1: 'Web punch',
  2: 'Mobile punch',
  3: 'Kiosk',
  10: 'Gate, fingerprint',
}

const fiveDayWeek = 32

/**
 * A new leave or calendar group also needs an entry under the same id in `leaveTypes` or
 * `weeklyOffs`, or its details come out undefined. The ids become strings when the object is
 * listed, which is why readers turn them back with `Number`.
 */
const groups = {
  attendance: {
    code: 'Attendance Rule Group',
    names: { 11: 'General shift rules', 12: 'Three-shift rules' },
  },
  leave: { code: 'Leave Group', names: { 21: 'Staff leave', [workersLeave]: 'Workers leave' } },
  calendar: { code: 'Calendar Group', names: { 31: 'Six-day week', [fiveDayWeek]: 'Five-day week' } },
} as Record<'attendance' | 'leave' | 'calendar', { code: string; names: Record<number, string> }>

const leaveTypes: Record<string, string[]> = {
  21: ['Casual Leave', 'Sick Leave', 'Earned Leave'],
  [workersLeave]: ['Casual Leave', 'Earned Leave'],
}

const weeklyOffs: Record<string, object[]> = {
  31: [
    { type: 'Full day', week: 'Every week', wodays: 'Sunday' },
    { type: 'Full day', week: '2nd and 4th', wodays: 'Saturday' },
  ],
  [fiveDayWeek]: [{ type: 'Full day', week: 'Every week', wodays: 'Saturday, Sunday' }],
}

const modules = [
  { screenCode: 'LMS', screenName: 'Leave' },
  { screenCode: 'TnA', screenName: 'Attendance' },
  { screenCode: 'Claim', screenName: 'Claims' },
]

const subTypes = [
  { module: 'Claim', typeId: 1, typeName: 'Travel' },
  { module: 'Claim', typeId: 2, typeName: 'Medical' },
]

const levels = [1, 2, 3, 4, 5, 6]

/**
 * The holder is looked up at the time of reading, so a path follows a change of holder without
 * being saved again. An unoccupied approver position still gives an entry, named 'Vacant' and
 * without an employee code.
 */
function entryOf(company: Company, empPositionCode: string, { module, subType, level, position }: Approval) {
  const holder = holderOf(company, positionOf(company, position))
  return {
    moduleCode: module,
    claimtypeid: subType ?? null,
    levelid: level,
    empPositionCode,
    positioncode: position,
    mgrname: holder ? nameOf(holder) : 'Vacant',
    employeecode: holder?.code ?? null,
  }
}

/**
 * No id means that the group is taken away. An id must be a number found under its own kind: 21
 * passes for leave but is refused for calendar, and the string '21' is refused for both.
 */
function groupId(kind: keyof typeof groups, id: Id) {
  if (!id) return undefined
  return typeof id === 'number' && groups[kind].names[id]
    ? id
    : refuse(`This ${groups[kind].code.toLowerCase()} does not exist.`)
}

export const microService: Answers['microService'] = {
  getPositionRoleAndAccess(asking) {
    const position = askedPosition(asking)
    return Object.entries(roles).map(([id, roledescription]) => ({
      positioncode: position.code,
      roleid: Number(id),
      roledescription,
      applicable: position.roles.includes(Number(id)) ? 'A' : null,
    }))
  },

  getPositionCodGroupHeader(asking) {
    const position = askedPosition(asking)
    // A position without a group of this kind looks up id 0, which no table has, and so gets null.
    const nameFor = (kind: keyof typeof groups) => groups[kind].names[position.groups[kind] ?? 0] ?? null
    return [
      {
        attendanceGroup: nameFor('attendance'),
        attendanceModes: position.modes.map(id => modes[id]!.replace(',', ' ')).join(', '),
        leaveGroupId: position.groups.leave ?? null,
        leaveGroup: nameFor('leave'),
        calendarGroupId: position.groups.calendar ?? null,
        calendarGroup: nameFor('calendar'),
      },
    ]
  },

  getPositionCodeGroupDeatils(asking) {
    // The result is not used; the call stays for what `askedPosition` itself refuses.
    askedPosition(asking)
    const { GroupName, GroupId = '' } = asking.query
    // Any group name other than 'leavegroup' is answered from the weekly offs. Leave group 21
    // gives three rows, one for each leave type.
    return GroupName === 'leavegroup'
      ? inPart({
          groupDescDetails: leaveTypes[GroupId]?.map(leavetypedescription => ({ leavetypedescription })),
        })
      : inPart({ groupDesc: weeklyOffs[GroupId] })
  },

  getPositionDataset(asking) {
    const position = askedPosition(asking)
    const { attendance = null, leave = null, calendar = null } = position.groups
    // The modes are joined with '|', the same form in which `updatePositionGroups` splits them
    // again.
    const current = {
      attendanceGroupId: attendance,
      leaveGroupId: leave,
      calendarGroupId: calendar,
      attendanceMode: position.modes.join('|'),
    }
    // The leave list offers the groups of all three kinds, with the position's own ids left null;
    // those ids travel in the attendance list instead. That list is null when the position has
    // neither a group nor a mode.
    return {
      listPositionLeave: Object.values(groups).flatMap(({ code, names }) =>
        Object.entries(names).map(([id, groupDescription]) => ({
          groupCode: code,
          groupId: Number(id),
          groupDescription,
          attendanceGroupId: null,
          leaveGroupId: null,
          calendarGroupId: null,
        })),
      ),
      listPositionAttendance: Object.values(current).some(Boolean) ? [current] : null,
      listAttendanceMode: Object.entries(modes).map(([id, modeDescription]) => ({
        id: Number(id),
        modeDescription,
      })),
    }
  },

  /** Takes all of it as it is sent: what is left out is erased, but for the modes. */
  updatePositionGroups(asking) {
    const position = askedPosition(asking)
    const sent: GroupUpdate = asking.body
    const hasFiveDays = Number(sent.calendarGroupID) === fiveDayWeek
    // Saving the five-day week again keeps its first start date. Changing to another calendar
    // erases the date, so a later return starts from today.
    position.fiveDaysFrom = hasFiveDays ? (position.fiveDaysFrom ?? todayOf(asking.company)) : undefined
    // The new object is complete before it is assigned, so a refused id leaves the old groups in
    // place.
    position.groups = {
      attendance: groupId('attendance', sent.attendanceGroupID),
      leave: groupId('leave', sent.leaveGroupID),
      calendar: groupId('calendar', sent.calendarGroupID),
    }
    // Unknown modes are dropped without a refusal: '1|3|99' becomes [1, 3]. When the field is not
    // sent, the whole chain gives undefined and the present modes stay.
    position.modes =
      sent.attendanceMode
        ?.split('|')
        .map(Number)
        .filter(id => modes[id]) ?? position.modes
    // The role ids are picked out of the XML text: `<roleid>2</roleid>` gives 2. The list replaces
    // the old one, so roles not sent are lost.
    position.roles = [...sent.xmlString.matchAll(/<roleid>(\d+)</g)].map(([, id]) => Number(id))
  },

  savePositionAttributes(asking) {
    const position = askedPosition(asking)
    // The units are replaced first, because `updateHolder` is handed the position and not the
    // change.
    position.units = changedUnits(asking.company, position.units, asking.body.attributes)
    updateHolder(asking.company, position)
  },

  saveEmployeeAttributeDataset(asking) {
    mustBeAdmin(asking)
    const { company, body } = asking
    const position = positionHeldBy(company, body.EmployeeCode) ?? refuse('This employee holds no position.')
    // These are the holder's own units, kept apart from the units of the position. They leave with
    // the holder: `moveHolder` empties them on the position that is left.
    const own = changedUnits(company, position.own, body.attributes)
    // With the position's, too.
    changedUnits(company, { ...position.units, ...own }, [])
    // Assigned only once both calls above have returned, so a refusal in either keeps the former
    // units.
    position.own = own
    updateHolder(company, position)
  },

  getPositionApprovalPath(asking) {
    const { code, path } = askedPosition(asking)
    return { modules, subTypes, approvers: path.map(approval => entryOf(asking.company, code, approval)) }
  },

  savePositionApprovalPath(asking) {
    const position = askedPosition(asking)
    const sent: PathEntry[] = asking.body.selectedManagerArr
    // Checked before anything is stored, so a refused path leaves the old one whole.
    if (sent.some(({ positioncode }) => positioncode === position.code))
      refuse('A position cannot approve its own requests.')
    // `positionOf` looks up each approver's position, and its own code is what gets stored. A null
    // sub-type turns into 0 and then undefined, which is the value `getPositionApproverAllModule`
    // compares with for modules without sub-types.
    position.path = sent.map(entry => ({
      module: entry.moduleCode,
      subType: Number(entry.claimtypeid) || undefined,
      level: entry.levelid,
      position: positionOf(asking.company, entry.positioncode).code,
    }))
  },

  /** The first module comes twice. */
  getPositionApproverAllModule(asking) {
    const { code, path } = askedPosition(asking)
    // Builds one row with two columns for each level, one of position codes and one of names. Two
    // approvers at level 1 share a cell, as in 'POS1, POS2', and a vacant position keeps its place
    // in the names, so both cells stay in the same order. A level without approvers gives null.
    const rowOf = (module: string, modulecode: string, subType?: number) => {
      const approvers = levels.flatMap(level => {
        const entries = path
          .filter(one => one.module === modulecode && one.subType === subType && one.level === level)
          .map(one => entryOf(asking.company, code, one))
        return [
          [`approver${level}`, entries.map(entry => entry.positioncode).join(', ') || null],
          [`approverdata${level}`, entries.map(entry => entry.mgrname).join(', ') || null],
        ]
      })
      return { module, modulecode, positioncode: code, ...Object.fromEntries(approvers) }
    }
    // Claims has two sub-types and gives two rows; leave and attendance give one each. With the
    // repeated first row that makes five.
    const rows = modules.flatMap(({ screenCode, screenName }) => {
      const own = subTypes.filter(({ module }) => module === screenCode)
      return own.length
        ? own.map(({ typeId, typeName }) => rowOf(`${screenName}: ${typeName}`, screenCode, typeId))
        : [rowOf(screenName, screenCode)]
    })
    // An empty path gives no rows at all, not rows of nulls.
    return path.length ? [...rows, rows[0]] : []
  },
}
