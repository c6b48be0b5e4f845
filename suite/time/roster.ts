/*
 * Shows a manager the roster: workers with their shifts by day, the teams, the shifts and the
 * attributes to filter by. fetchRosterDetails narrows the workers step by step, by team or code,
 * attribute and search text, before it cuts out a page and looks up shifts for that page alone.
 * Nothing is planned here, but daysAsked, listed and teamsOf are exported because the actions on
 * the roster read their requests the same way. The company codes decide which features exist.
 */
import { addDays, eachDay } from '#base/days'
import { day } from '#server/readDates'
import { todayOf } from '#suite/calendar'
import { type Company, isSameCode, nameOf, type Person } from '#suite/company'
import { photoFileOf } from '#suite/photos'
import { portrait } from '#suite/png'
import { type Answers, refuse } from '#suite/suite'
import { workersOf } from './plant'
import { isOff, shiftOn, shiftsOf } from './workDays'

const midnight = (date: string) => `${date}T00:00:00`

/**
 * A date that can't be read is refused, and so is a range that ends before it begins; one single
 * day is allowed. The days come earliest first, and planning relies on that when it checks only
 * the first.
 */
export function daysAsked({ FromDate, ToDate }: Record<string, string>) {
  const [from, to] = [FromDate, ToDate].map(day('DD/MM/YYYY'))
  return from && to && from <= to ? eachDay(from, to) : refuse('The dates are not valid.')
}

/**
 * Splitting an empty text would give one empty code, so it becomes an empty list here.
 */
export const listed = (joined?: string) => (joined ? joined.split(',') : [])

/** A manager's teams; the second generation has none. */
export function teamsOf(company: Company, asker: Person) {
  const workers = company.code === 'NEXT' ? [] : workersOf(company, asker)
  const from = (...departments: string[]) =>
    workers.filter(({ department }) => departments.includes(department))
  // A team without members is dropped, so a manager who only has people in Stores sees team 12
  // alone. Workers of departments not named here are in no team.
  return [
    { teamID: 11, teamName: 'Line 1', members: from('Production', 'Quality', 'Planning') },
    { teamID: 12, teamName: 'Maintenance and stores', members: from('Maintenance', 'Stores') },
  ].filter(({ members }) => members.length)
}

const attributes = [
  { id: 1, name: 'Department', field: 'department' },
  { id: 2, name: 'Designation', field: 'designation' },
] as const

/**
 * A unit's id is the type's id times 100 plus its place among the sorted names: the third
 * designation is 202. The place depends on which workers are passed in.
 */
const attributeTypesOf = (workers: Person[]) =>
  attributes.map(({ id, name, field }) => ({
    AttributeTypeID: id,
    AttributeTypeName: name,
    Units: [...new Set(workers.map(worker => worker[field]))]
      .sort()
      .map((UnitName, index) => ({ UnitID: id * 100 + index, UnitName })),
  }))

/** One of the chosen units of each chosen type must be the person's. */
function withAttributes(workers: Person[], typeIds: string[], unitIds: string[]) {
  const types = attributeTypesOf(workers)
  // A type that was not chosen lets everybody through; a chosen one without any of its units lets
  // nobody through.
  const fits = (worker: Person) =>
    attributes.every(
      ({ id, field }, index) =>
        !typeIds.includes(String(id)) ||
        types[index]!.Units.some(
          unit => unit.UnitName === worker[field] && unitIds.includes(String(unit.UnitID)),
        ),
    )
  return workers.filter(fits)
}

/**
 * Matched to the shifts by position, so the order has to follow shiftsOf.
 */
const colours = [16, 14, 8, 18]

export const core: Answers['core'] = {
  fetchRosterDetails({ company, person, body }) {
    const days = daysAsked(body)
    const named = listed(body.EmployeeCodes)
    const isTeam = body.from === 'team'
    const teams = teamsOf(company, person).filter(({ teamID }) => isTeam && named.includes(String(teamID)))
    // EmployeeCodes holds team ids when the request comes from a team and employee codes
    // otherwise. An empty list of codes lets all workers through, but for teams it leaves nobody,
    // because all is then empty.
    const codes = isTeam ? [] : named
    const all = isTeam ? teams.flatMap(({ members }) => members) : workersOf(company, person)
    const found = withAttributes(all, listed(body.AttributeTypeIDs), listed(body.AttributeTypeUnitIDs))
      .filter(({ code }) => !codes.length || codes.some(one => isSameCode(one, code)))
      .filter(worker =>
        `${nameOf(worker)} ${worker.code}`.toLowerCase().includes(body.SearchText.toLowerCase()),
      )
    // Pages count from 1: page 3 with 20 rows starts at 40.
    const start = (Number(body.PageIndex) - 1) * body.PageSize
    const today = todayOf(company)
    // A day off has no entry in ShiftsList, so a missing date means off. The count compares the
    // matches with everyone before the filters.
    return {
      Table1: [{ FromDate: midnight(today), Todate: midnight(addDays(today, 30)) }],
      Table2: {
        EmployeeList: found.slice(start, start + body.PageSize).map(worker => ({
          EmployeeCode: worker.code,
          EmployeeName: nameOf(worker),
          EmployeePhoto: photoFileOf(worker) || null,
          ShiftsList: days
            .filter(date => !isOff(company, worker, date))
            .map(date => ({ Date: midnight(date), ShiftID: Number(shiftOn(company, worker, date).id) })),
        })),
      },
      Table3: [{ CountMessage: `${found.length} of ${all.length} employees` }],
    }
  },
  fetchShiftWiseResourceCount({ company }) {
    const access = company.code === 'NEXT' ? 0 : 1
    const Shifts = [
      ...shiftsOf().map(({ id, name }, index) => ({
        ShiftId: Number(id),
        ShiftName: name,
        shiftColorCodeId: colours[index],
        OrderNo: index + 1,
      })),
      { ShiftId: '-0.01', ShiftName: 'No shift', shiftColorCodeId: null, OrderNo: 5 },
    ]
    return {
      Table1: [],
      Table2: { Shifts },
      Table3: [{ ApplyWOPatternAccess: String(access) }],
      Table4: [{ RosterTransfer: String(access) }],
      Table5: [{ isToolTipAllow: access }],
      Table6: access ? [{ BackDatedFromDate: midnight(addDays(todayOf(company), -180)) }] : null,
    }
  },
  getRosterAttributesForFilter: ({ company, person }) => ({
    Table1: { AttributeTypes: attributeTypesOf(workersOf(company, person)) },
  }),
}

export const microService: Answers['microService'] = {
  fetchRosterTeamDetails: ({ company, person }) =>
    teamsOf(company, person).map(({ teamID, teamName }) => ({ teamID, teamName })),
}

export const portal: Answers['portal'] = {
  getShiftDetails({ body }) {
    // The id is compared strictly as a number, so the text '2' finds no shift and gets Code 0.
    const shift = shiftsOf().find(({ id }) => Number(id) === body.ID)
    if (!shift) return { Code: 0, Table1: null }
    return {
      Code: 1,
      Table1: JSON.stringify([{ ShiftName: shift.name, InTime: shift.from, OutTime: shift.to }]),
    }
  },
}

/** The wall and the shoulders of each photo. */
const clothes: Record<string, [string, string]> = {
  0: ['e3b5b5', '813131'],
  12: ['dae3b5', '718131'],
  24: ['b5e3c7', '318151'],
  36: ['b5c7e3', '315181'],
  48: ['dab5e3', '713181'],
}

/**
 * Each file is a function, so its picture is drawn only when it is asked for.
 */
export const files: Answers['files'] = Object.fromEntries(
  Object.entries(clothes).map(([index, [wall, shirt]]) => [
    `stored/worker${index}.png`,
    () => portrait(wall, 'a9714b', shirt),
  ]),
)
