/*
 * Keeps the units that a position can have, such as branches and grades, and turns their names
 * into ids and back. An id is computed from a unit's place in a list of names per type, so the
 * order of these lists is part of what other code relies on. Some types depend on a parent type;
 * the same table of parents serves to fill in starting units, to check changes and to narrow the
 * choices offered.
 */
import type { SentUnit } from '#features/career/positions/units/chosenUnits'
import { branchOf, employeesOf, idsIn } from '#suite/attributes'
import type { Company, Person } from '#suite/company'
import { inPart } from '#suite/sent'
import { type Answers, kept, refuse } from '#suite/suite'

/** The attribute types of positions, by their ids, in the order in which they are shown. */
export const typeIds = {
  Circle: 4,
  Branch: 5,
  Department: 1,
  Designation: 2,
  Grade: 8,
  Location: 3,
  State: 9,
}

export type TypeName = keyof typeof typeIds

/**
 * Object.keys keeps the order in which typeIds is written, and rows for display follow it, so
 * reordering that object reorders them.
 */
export const typeNames = Object.keys(typeIds) as TypeName[]

/** The name of a unit for each type. */
export type Units = Partial<Record<TypeName, string>>

const branches: Record<string, string[]> = {
  Mumbai: ['Fort', 'Dadar'],
  Pune: ['Kothrud', 'Camp', 'Hinjewadi'],
}

const states: Record<string, string> = {
  'Plant 2, Pune': 'Maharashtra',
  'Head Office, Mumbai': 'Maharashtra',
  'Plant 4, Surat': 'Gujarat',
  'Hinjewadi, Pune': 'Maharashtra',
  'Dadar, Mumbai': 'Maharashtra',
}

/**
 * The first pattern that matches wins, so the order counts: "Senior Line Operator" matches
 * Operator before Senior and gets Grade W1 and W2, while "Senior Planner" gets E3 and E4. The last
 * pattern takes whatever is left except an empty designation, for which gradesOf gives no grades.
 */
const grades: [designation: RegExp, grades: string[]][] = [
  [/Manager/, ['Grade M1', 'Grade M2']],
  [/Operator|Storekeeper|Electrician|Apprentice|Trainee/, ['Grade W1', 'Grade W2']],
  [/Senior|Lead/, ['Grade E3', 'Grade E4']],
  [/./, ['Grade E1', 'Grade E2']],
]

const gradesOf = (designation: string) => grades.find(([title]) => title.test(designation))?.[1] ?? []

/**
 * Listed so that these designations have ids even where no employee holds them.
 */
const otherDesignations = [
  'Quality Lead',
  'Senior Quality Analyst',
  'Senior Planner',
  'Senior Process Engineer',
  'Senior Line Operator',
  'Assistant Operator',
  'Apprentice',
]

/**
 * The function gives the units allowed under one unit of the parent type.
 */
type Parent = [parent: TypeName, childrenOf: (unit: string) => string[]]

/** What a type's units depend on. Only the last two are couplings; a branch merely lies in a circle. */
const parents: Partial<Record<TypeName, Parent>> = {
  Branch: ['Circle', circle => branches[circle] ?? []],
  Grade: ['Designation', gradesOf],
  State: ['Location', location => [states[location] ?? 'Maharashtra']],
}

/**
 * The couplings sent to the client. changedUnits goes through all of parents instead, so it checks
 * a branch against its circle too.
 */
const coupled = ['Grade', 'State'] as const

/** The units that go together for a job at a branch. */
export const unitsFor = (
  Designation: string,
  Department: string,
  Branch: string,
  Location = 'Plant 2, Pune',
): Units => ({
  Circle: Object.keys(branches).find(circle => branches[circle]!.includes(Branch)),
  Branch,
  Department,
  Designation,
  Grade: gradesOf(Designation)[0],
  Location,
  State: states[Location] ?? 'Maharashtra',
})

export const startingUnitsOf = (person: Person) =>
  unitsFor(person.designation, person.department, branchOf(person), person.location)

/** People's own units come first, so that they have the ids under which the other servers know them. */
const namesOf = kept(company => {
  const others: Record<TypeName, string[]> = {
    Circle: Object.keys(branches),
    Branch: Object.values(branches).flat(),
    Department: [],
    Designation: otherDesignations,
    Grade: grades.flatMap(([, names]) => names),
    Location: Object.keys(states),
    State: Object.values(states),
  }
  const used = employeesOf(company).map(startingUnitsOf)
  // The set keeps the first of equal names, so repeated states shrink to one and a name that
  // people use keeps its early place. A name put in front of others would shift their ids; new
  // ones belong at the end.
  const namesFor = (type: TypeName) => [
    ...new Set([...used.flatMap(units => units[type] ?? []), ...others[type]]),
  ]
  return Object.fromEntries(typeNames.map(type => [type, namesFor(type)])) as Record<TypeName, string[]>
})

/**
 * The type's id times 100 plus the place in the list, counted from 0: the third grade is 802. The
 * ids of two types stay apart only while no list has more than 100 names.
 */
export const unitId = (company: Company, type: TypeName, name: string | undefined) =>
  name ? typeIds[type] * 100 + namesOf(company)[type].indexOf(name) : null

/**
 * The reverse of unitId: 802 as a Grade gives place 2. A missing id, or one outside the type's
 * list, gives undefined.
 */
export const unitName = (company: Company, type: TypeName, id: unknown): string | undefined =>
  id ? namesOf(company)[type][Number(id) - typeIds[type] * 100] : undefined

export const unitsOfType = (company: Company, type: TypeName) =>
  namesOf(company)[type].map(name => ({ id: unitId(company, type, name), name }))

/**
 * Number() lets an id from a query, which is text, match as well.
 */
export const typeWithId = (id: unknown) => typeNames.find(type => typeIds[type] === Number(id))

/** Rows as the servers write a position's or a person's attributes. */
export const attributeRows = (company: Company, units: Units, types = typeNames) =>
  types.map(type =>
    inPart({
      attributeTypeID: typeIds[type],
      attributeTypeDescription: type,
      attributeTypeUnitID: unitId(company, type, units[type]),
      attributeTypeUnitDescription: units[type] ?? null,
      selected: !!units[type],
    }),
  )

/** The units after a change; refused where one is unknown, or a child doesn't go with its parent. */
export function changedUnits(company: Company, before: Units, sent: SentUnit[]) {
  // A copy, as the units passed in may be those stored with a position and must stay as they are.
  const units = { ...before }
  for (const { attributeTypeID, attributeTypeUnitID: id } of sent) {
    const type =
      typeNames.find(type => typeIds[type] === attributeTypeID) ?? refuse('This attribute does not exist.')
    // An empty id removes the unit. Where a type is sent twice, the later entry counts.
    if (id)
      units[type] =
        (typeof id === 'number' && unitName(company, type, id)) ||
        refuse(`This ${type.toLowerCase()} does not exist.`)
    else delete units[type]
  }
  // Runs once all changes are in, so a parent and its child can change together in either order.
  // From Line Operator in Grade W1, sending just Quality Lead is refused, as it allows E3 and E4;
  // sending Grade E3 with it passes. A pair with one side missing isn't checked.
  for (const [type, [parent, childrenOf]] of Object.entries(parents) as [TypeName, Parent][])
    if (units[type] && units[parent] && !childrenOf(units[parent]).includes(units[type]))
      refuse(
        `${units[type]} does not go with ${units[parent]}. Please change the ${type.toLowerCase()} or the ${parent.toLowerCase()}.`,
      )
  return units
}

/** The units under the parents with these ids; all of the type where no parent is named. */
function unitsUnder(company: Company, type: TypeName, parentIds: number[]) {
  // A type without a parent leaves both undefined; named is then empty, and childrenOf is never
  // called.
  const [parent, childrenOf] = parents[type] ?? []
  const named = parent ? parentIds.flatMap(id => unitName(company, parent, id) ?? []) : []
  // With several parents, a name that goes with one of them is enough. Ids that name no unit are
  // dropped, and if none is left the whole list comes back.
  return namesOf(company)[type].filter(
    name => !named.length || named.some(one => childrenOf!(one).includes(name)),
  )
}

export const microService: Answers['microService'] = {
  getAllAttributesMaster: () =>
    typeNames.map(type => ({
      attributeTypeID: typeIds[type],
      attributeTypeCode: type,
      attributeTypeDescription: type,
    })),

  getCouplingMasterDetails({ company }) {
    // Works only for types that have an entry in parents, as those in coupled do.
    const pairOf = (type: TypeName) => ({
      attributeTypeChildID: typeIds[type],
      attributeTypeParentID: typeIds[parents[type]![0]],
    })
    // sortOrder counts from 1 but the ids from 0: the first grade has sortOrder 1 and unitValue
    // 800.
    return {
      attributeCouplingList: coupled.map(pairOf),
      attributeCouplingUnitList: coupled.flatMap(type =>
        namesOf(company)[type].map((name, index) => ({
          ...pairOf(type),
          childCode: type,
          parentCode: parents[type]![0],
          sortOrder: index + 1,
          unitDesc: name,
          unitValue: unitId(company, type, name),
        })),
      ),
    }
  },

  getCouplingAttributeUnitDetails({ company, query }) {
    const type = typeWithId(query.ChildTypeId) ?? refuse('No data found')
    return unitsUnder(company, type, idsIn(query.ParentUnitIds)).map(name => ({
      attributeTypeUnitID: unitId(company, type, name),
      attributeTypeUnitDescription: name,
    }))
  },
}
