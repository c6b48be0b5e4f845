import { addDays, type Day } from '#base/days'
import { employeesOf } from '#suite/attributes'
import { todayOf } from '#suite/calendar'
import { type Company, findPerson, isSameCode, type Person, personOf } from '#suite/company'
import { type Asking, kept, refuse } from '#suite/suite'
import { startingUnitsOf, type Units, unitsFor } from './units'

export interface Approval {
  module: string
  /** For a module that has sub-types. */
  subType?: number
  level: number
  /** The approver's position. */
  position: string
}

export interface StoredPosition {
  id: number
  code: string
  description: string
  /** The code of the position above; empty at the top. */
  above: string
  holder?: string
  /** Since when the holder has it. */
  since?: string
  units: Units
  /** The holder's own values. */
  own: Units
  roles: number[]
  groups: { attendance?: number; leave?: number; calendar?: number }
  /** From when on the holder's Saturdays are off, by the calendar group. */
  fiveDaysFrom?: Day
  modes: number[]
  path: Approval[]
  earlier: { code: string; name: string; from: string; to: string; remarks: string | null }[]
}

/** The leave group without sick leave. */
export const workersLeave = 22

const newcomer = 'E1010'

const pathThrough = (manager: string, head: string): Approval[] => [
  { module: 'LMS', level: 1, position: manager },
  { module: 'LMS', level: 3, position: head },
  { module: 'TnA', level: 1, position: manager },
  { module: 'Claim', subType: 1, level: 1, position: manager },
  { module: 'Claim', subType: 2, level: 1, position: head },
]

function position(id: number, above: string, units: Units): StoredPosition {
  return {
    id,
    code: `POS${id}`,
    description: units.Designation ?? '',
    above,
    units,
    own: {},
    roles: [1],
    groups: { attendance: 11, leave: 21, calendar: 31 },
    modes: [2, 10],
    path: [],
    earlier: [],
  }
}

function heldBy(person: Person, id: number, above: string): StoredPosition {
  const units = startingUnitsOf(person)
  const held = { ...position(id, above, units), holder: person.code, since: person.joined }
  if (person.code === newcomer) return { ...held, roles: [], groups: {}, modes: [] }
  const left = addDays(person.joined, -1)
  return {
    ...held,
    own: {
      Location: units.Location,
      State: units.State,
      ...(person.code === 'E1001' && { Grade: 'Grade E2' }),
    },
    roles: person.roles.includes('manager') ? [1, 2, 3] : [1, 3],
    earlier: [
      { code: `E0${id}`, name: 'Sunil Bhide', from: addDays(left, -1100), to: left, remarks: 'Retired' },
      {
        code: `E0${id + 50}`,
        name: 'Asha Naik',
        from: addDays(left, -1500),
        to: addDays(left, -1101),
        remarks: null,
      },
    ],
  }
}

/** Each person holds a position under their manager's. A chain of vacancies reaches down to the seventh level. */
export const positionsOf = kept(company => {
  const people = employeesOf(company)
  const codeOf = (employee: string) => {
    const index = people.findIndex(({ code }) => code === employee)
    return index < 0 ? '' : `POS${101 + index}`
  }
  const all = [
    ...people.map((person, index) => heldBy(person, 101 + index, codeOf(person.manager))),
    position(201, codeOf('E1002'), unitsFor('Senior Line Operator', 'Production', 'Dadar', 'Dadar, Mumbai')),
    position(202, 'POS201', unitsFor('Line Operator', 'Production', 'Dadar', 'Dadar, Mumbai')),
    position(203, 'POS202', unitsFor('Assistant Operator', 'Production', 'Dadar', 'Dadar, Mumbai')),
    position(204, 'POS203', unitsFor('Apprentice', 'Production', 'Dadar', 'Dadar, Mumbai')),
    position(205, codeOf('M1001'), unitsFor('Senior Planner', 'Planning', 'Kothrud')),
    position(206, codeOf('M1001'), unitsFor('Quality Lead', 'Quality', 'Fort', 'Head Office, Mumbai')),
    ...Array.from({ length: 23 }, (_, index) =>
      position(
        301 + index,
        'POS206',
        unitsFor('Senior Quality Analyst', 'Quality', 'Hinjewadi', 'Hinjewadi, Pune'),
      ),
    ),
  ]
  for (const one of all) one.path = one.above ? pathThrough(codeOf('M1001'), codeOf('H1001')) : []
  for (const one of all) one.path = one.path.filter(({ position }) => position !== one.code)
  return all
})

export const findPosition = (company: Company, code: unknown) =>
  positionsOf(company).find(one => isSameCode(one.code, code))

export const positionOf = (company: Company, code: unknown) =>
  findPosition(company, code) ?? refuse('This position does not exist.')

export const positionHeldBy = (company: Company, employee: unknown) =>
  positionsOf(company).find(({ holder }) => holder && isSameCode(holder, employee))

export const holderOf = (company: Company, { holder }: StoredPosition) =>
  holder ? findPerson(company, holder) : undefined

/** The positions above one, the nearest first. */
export function chainAbove(company: Company, { above }: StoredPosition): StoredPosition[] {
  const next = findPosition(company, above)
  return next ? [next, ...chainAbove(company, next)] : []
}

/** Who holds the nearest position above that is not vacant. */
export const managerAt = (company: Company, position: StoredPosition) =>
  chainAbove(company, position)
    .map(one => holderOf(company, one))
    .find(Boolean)

/** The holder's own values count before the position's. */
export const holderUnitsOf = ({ units, own }: StoredPosition): Units => ({ ...units, ...own })

/** The person's record follows their position. */
export function updateHolder(
  company: Company,
  position: StoredPosition,
  from = todayOf(company),
  isPromoted = false,
) {
  const person = holderOf(company, position)
  if (!person) return
  const { designation, department, location } = person
  const units = holderUnitsOf(position)
  person.formerPosts.push({ designation, department, location, until: from, isPromoted })
  person.designation = units.Designation ?? designation
  person.department = units.Department ?? department
  person.location = units.Location ?? location
}

const planned = kept(() => [] as { from: Day; change: (from: Day) => void }[])

/** Makes the planned changes whose day has come. */
export function begin(company: Company) {
  const today = todayOf(company)
  const all = planned(company).sort((one, other) => one.from.localeCompare(other.from))
  while (all[0] && all[0].from <= today) {
    const { from, change } = all.shift()!
    change(from)
  }
}

/** Makes a change on its day; at once where that has come, as what is over stays as it was. */
export function changeFrom(company: Company, day: Day, change: (from: Day) => void) {
  const today = todayOf(company)
  planned(company).push({ from: day < today ? today : day, change })
  begin(company)
}

export function mustBeAdmin({ person }: Pick<Asking, 'person'>) {
  if (!person.roles.includes('admin')) refuse('Only administrators may work with positions.')
}

/** The position that an administrator names. */
export function askedPosition(asking: Asking) {
  mustBeAdmin(asking)
  return positionOf(asking.company, asking.query.PositionCode ?? asking.body?.PositionCode)
}

/** A position with its holder, for an administrator or the holder's manager. */
export function positionInCare({ company, person }: Pick<Asking, 'company' | 'person'>, code: unknown) {
  const position = positionOf(company, code)
  const holder = personOf(company, position.holder ?? refuse('This position is vacant.'))
  if (holder.manager !== person.code) mustBeAdmin({ person })
  return { position, holder }
}
