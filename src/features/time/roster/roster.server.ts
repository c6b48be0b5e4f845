import { type Day, writeDay } from '#base/days'
import { loginFields } from '#base/identity'
import { coreDetails, firstTable } from '#features/approvals/approvals.server'
import { requestDay } from '#features/approvals/record'
import { isNone } from '#server/errors'
import {
  first,
  id,
  isFullPage,
  json,
  list,
  map,
  named,
  optional,
  type Read,
  record,
  rowsWith,
  text,
  yes,
} from '#server/read'
import { day } from '#server/readDates'
import { reasonIn } from '#server/reason'
import { coreService, microService, orNone, quiet } from '#server/servers'
import { shiftName } from '#ui/dayName'

/** Both ends count. */
export interface Days {
  from: Day
  to: Day
}

export const sentDays = ({ from, to }: Days) => ({
  FromDate: writeDay(from, 'DD/MM/YYYY'),
  ToDate: writeDay(to, 'DD/MM/YYYY'),
})

const date = day('YYYY-MM-DD')

const employee = record({
  EmployeeCode: text,
  EmployeeName: text,
  /** A file name; empty where there is no photo. */
  EmployeePhoto: text,
  /** A day off has no entry. */
  ShiftsList: rowsWith('Date', record({ Date: date, ShiftID: text })),
})
export type RosterEmployee = Read<typeof employee>

const rosterPage = map(
  record({
    Table1: first(record({ FromDate: date })),
    Table2: record({ EmployeeList: optional(rowsWith('EmployeeCode', employee)) }),
    Table3: first(record({ CountMessage: text })),
  }),
  ({ Table1, Table2, Table3 }) => ({
    cycleStart: Table1?.FromDate,
    employees: Table2.EmployeeList,
    countMessage: Table3?.CountMessage,
  }),
)

/** Lists are joined by ",". */
export interface RosterNarrowing {
  SearchText?: string
  EmployeeCodes?: string
  /** The codes are those of teams, as where a team gets a shift. */
  from?: 'team'
  AttributeTypeIDs?: string
  AttributeTypeUnitIDs?: string
}

const PageSize = 30

/** One page of the user's people with their shifts; pages count from 1. */
export const fetchRosterDetails = (days: Days, narrowing: RosterNarrowing, page = 1) =>
  coreService.post(
    'fetchRosterDetails',
    {
      SearchText: '',
      AttributeTypeIDs: '',
      AttributeTypeUnitIDs: '',
      EmployeeCodes: '',
      ...narrowing,
      ...sentDays(days),
      PageSize,
      PageIndex: String(page),
      ...loginFields(),
    },
    rosterPage,
    quiet,
  )

/** All pages. They end with a short one, or with one that brings nobody new. */
export async function fetchWholeRoster(days: Days, narrowing: RosterNarrowing) {
  const start = await fetchRosterDetails(days, narrowing)
  if (!start.employees) return start
  const found = new Map<string, RosterEmployee>()
  let rows = start.employees
  for (let next = 2; ; next++) {
    const known = found.size
    for (const row of rows) found.set(row.EmployeeCode, row)
    if (!isFullPage(rows, PageSize) || found.size === known)
      return { ...start, employees: [...found.values()] }
    rows = (await fetchRosterDetails(days, narrowing, next)).employees ?? []
  }
}

/** The roster of a server that finds nobody; it may say why. */
export function nobody(error: unknown): Awaited<ReturnType<typeof fetchRosterDetails>> {
  if (!isNone(error)) throw error
  return { cycleStart: undefined, employees: [], countMessage: reasonIn(error.told) }
}

const shifts = rowsWith(
  'ShiftId',
  record({
    ShiftId: text,
    /** The same as it came, for the way back. */
    sentId: named('ShiftId', id),
    ShiftName: shiftName,
    shiftColorCodeId: text,
  }),
)
export type RosterShift = Read<typeof shifts>[number]

const shiftsAndRights = map(
  record({
    Table1: shifts,
    Table2: record({ Shifts: shifts }),
    Table3: first(record({ ApplyWOPatternAccess: yes })),
    Table4: first(record({ RosterTransfer: yes })),
    Table5: first(record({ isToolTipAllow: yes })),
    Table6: first(record({ BackDatedFromDate: date })),
  }),
  ({ Table1, Table2, Table3, Table4, Table5, Table6 }) => ({
    shiftList: Table2.Shifts.length ? Table2.Shifts : Table1,
    rights: { ...Table3, ...Table4, ...Table5, ...Table6 },
  }),
)
/** Weekly-off patterns, rate cards, a day's attendance, and the earliest day to look at. */
export type Rights = Read<typeof shiftsAndRights>['rights']

/** The shifts that can be given, and what else the user may do with a roster. */
export const fetchShiftWiseResourceCount = (days: Days) =>
  coreService.post(
    'fetchShiftWiseResourceCount',
    { ...sentDays(days), ...loginFields() },
    shiftsAndRights,
    orNone,
  )

const teams = rowsWith('teamID', record({ teamID: text, teamName: text }))
export type RosterTeam = Read<typeof teams>[number]

export const fetchRosterTeamDetails = (signal: AbortSignal) =>
  microService.get('fetchRosterTeamDetails', undefined, teams, { ...orNone, signal })

const attributeType = record({
  AttributeTypeID: text,
  AttributeTypeName: text,
  Units: rowsWith('UnitID', record({ UnitID: text, UnitName: text })),
})
export type RosterAttributeType = Read<typeof attributeType>

const attributeTypes = map(
  record({ Table1: json(record({ AttributeTypes: rowsWith('AttributeTypeID', attributeType) })) }),
  ({ Table1 }) => Table1.AttributeTypes,
)

export const getRosterAttributesForFilter = () =>
  coreService.post('getRosterAttributesForFilter', loginFields(), attributeTypes, {
    quiet: true,
    anyCode: true,
  })

/** A day of the roster that a shift planner proposes. */
const rosterDay = record({ Date: requestDay, ShiftName: shiftName })
export type RosterDay = Read<typeof rosterDay>

export const getRosterDetails = coreDetails('getRosterDetails', firstTable(list(rosterDay)))
