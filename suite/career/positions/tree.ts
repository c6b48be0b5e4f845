/*
 * Answers the queries behind the position tree: its rows, the search for holders, and the details
 * of a single position. The handlers read the stored positions and change nothing. Levels,
 * managers and subtrees all come from walking up the chain of positions above, so that chain must
 * end and must not loop. Most details need an administrator, and a position's units are kept apart
 * from the values that belong to its holder.
 */
import { daysBetween } from '#base/days'
import { type Company, nameOf, personOf } from '#suite/company'
import { inPart } from '#suite/sent'
import { type Answers, type Asking, good, refuse } from '#suite/suite'
import { ctcOf } from './salaries'
import {
  askedPosition,
  chainAbove,
  holderOf,
  managerAt,
  mustBeAdmin,
  positionHeldBy,
  positionOf,
  positionsOf,
  type StoredPosition,
} from './store'
import { attributeRows, type TypeName, typeIds, typeNames, type Units } from './units'
import { waitingTransfers } from './waiting'

/**
 * Keeps the order of its arguments: Designation, Department and Location give "2,1,3".
 */
const idsOf = (...types: TypeName[]) => types.map(type => typeIds[type]).join(',')

/** The sixth level has no configuration. */
const lvlWiseConfig = [1, 2, 3, 4, 5, 7].map(level => ({
  level,
  lvlAttributeList:
    level < 3
      ? idsOf('Designation', 'Department', 'Location')
      : idsOf('Designation', 'Grade', 'Department', 'Branch'),
}))

/** What a vacancy may cost a year. */
const budgets: Record<string, number> = {
  'Grade M1': 2_150_000,
  'Grade M2': 2_600_000,
  'Grade E1': 950_000,
  'Grade E2': 1_200_000,
  'Grade E3': 1_300_000,
  'Grade E4': 1_500_000,
  'Grade W1': 540_000,
  'Grade W2': 610_000,
}

/**
 * A type without a unit gets an empty string, so each row has the same seven keys, which are the
 * type ids.
 */
const byTypeId = (units: Units) =>
  Object.fromEntries(typeNames.map(type => [typeIds[type], units[type] ?? '']))

/**
 * The level is the number of positions above plus one, so the top is level 1. A holder costs what
 * ctcOf says; a vacancy costs the budget of its grade. POS204, a vacant Apprentice in Grade W1,
 * shows 540,000, and a grade outside the table gives null. "Under transfer" also covers an
 * approved transfer whose day is still ahead.
 */
function rowOf(company: Company, position: StoredPosition) {
  const holder = holderOf(company, position)
  const isMoving = waitingTransfers(company).some(({ from }) => from === position.code)
  return {
    positionid: position.id,
    positioncode: position.code,
    positiondescription: position.description,
    posstatus: holder ? (isMoving ? 'Under transfer' : 'Occupied') : 'Vacant',
    levelData: chainAbove(company, position).length + 1,
    reportingPositionCode: position.above || null,
    roleholderemployeecode: holder?.code ?? null,
    name: holder ? nameOf(holder) : null,
    employeePhoto: holder?.photo || 'NA.jpg',
    yearlyCTC: holder ? ctcOf(company, holder) : (budgets[position.units.Grade ?? ''] ?? null),
  }
}

/**
 * A position whose holder is missing gives an empty list, which flatMap drops, so vacancies never
 * count in the search or its total.
 */
const holdersOf = (company: Company) =>
  positionsOf(company).flatMap(position => {
    const holder = holderOf(company, position)
    if (!holder) return []
    return {
      name: nameOf(holder),
      employeecode: holder.code,
      positionCode: position.code,
      positionDescription: position.description,
      employeePhoto: holder.photo || null,
    }
  })

function heldPosition(asking: Asking, employee: unknown) {
  mustBeAdmin(asking)
  return positionHeldBy(asking.company, employee) ?? refuse('This employee holds no position.')
}

const withTime = (day: string) => `${day}T00:00:00`

export const microService: Answers['microService'] = {
  getPositionCodeData(asking) {
    mustBeAdmin(asking)
    const { company, query } = asking
    // EmployeeCode carries a position's code here, or '0' for the whole tree.
    const start = query.EmployeeCode === '0' ? undefined : positionOf(company, query.EmployeeCode)
    const positions = positionsOf(company).filter(position => {
      const chain = [position, ...chainAbove(company, position)]
      // The chain starts with the position itself, so the index of the start is the distance below
      // it, and -1 outside its subtree. Without a start, the distance is counted from the top.
      // From POS201 with Level 2, POS201 (0) and POS202 (1) are shown and POS203 (2) is not.
      // indexOf compares objects, so both sides must come from the same kept list.
      const depth = start ? chain.indexOf(start) : chain.length - 1
      return depth >= 0 && depth < Number(query.Level)
    })
    // The rows, the units of positions and the holders' own values are separate lists, to be
    // joined by the position's id. Vacancies have no entry in employeeLevelAttribute.
    return {
      positionCodeData: positions.map(position => rowOf(company, position)),
      lvllist: lvlWiseConfig.map(({ level }) => ({ lvl: level })),
      lvlWiseConfig,
      attributeMaster: typeNames.map(type => ({ attributeTypeId: typeIds[type], attributeTypeCode: type })),
      positionAttribute: positions.map(({ id, code, units }) => ({
        positionId: id,
        posCode: code,
        ...byTypeId(units),
      })),
      employeeLevelAttribute: positions
        .filter(({ holder }) => holder)
        .map(({ id, own }) => ({ positionId: id, ...byTypeId(own) })),
    }
  },

  getPositionCodeEmployeeList({ company, person }) {
    // A manager gets the holders of all positions, not just their own people; others must be
    // administrators.
    if (!person.roles.includes('manager')) mustBeAdmin({ person })
    return holdersOf(company)
  },

  getPositionCodeEmployeeSearch(asking) {
    mustBeAdmin(asking)
    const { SearchText = '', PageIndex, PageSize } = asking.query
    const found = holdersOf(asking.company).filter(({ name, employeecode }) =>
      `${name} ${employeecode}`.toLowerCase().includes(SearchText.toLowerCase()),
    )
    // Pages count from 1: page 2 with size 10 takes the matches 10 to 19. The total counts the
    // matches before the cut, and a page past the end is empty.
    const start = (Number(PageIndex) - 1) * Number(PageSize)
    return good(found.slice(start, start + Number(PageSize)), { totalCount: found.length })
  },

  getPositionCodePOSEMpDetails(asking) {
    const position = askedPosition(asking)
    const holder = holderOf(asking.company, position)
    // May sit higher than reportingPositionCode, which names the position directly above even when
    // it is vacant. With POS201 and POS202 vacant, POS203 still reports to POS202, but its manager
    // is found above POS201.
    const manager = managerAt(asking.company, position)
    return [
      {
        positionCode: position.code,
        reportingPositionCode: position.above || null,
        manager: manager ? nameOf(manager) : null,
        empCodeLable: asking.company.code === 'AMBRA' ? 'PF Index' : 'Employee Code',
        empCode: holder?.code ?? null,
        name: holder ? nameOf(holder) : null,
        email: holder?.email ?? null,
        connumber: holder?.mobile ?? null,
      },
    ]
  },

  getPositionCodeEmployeePersonalInfo(asking) {
    mustBeAdmin(asking)
    const { gender, born, joined } = personOf(asking.company, asking.query.EmployeeCode)
    return [{ gender, dateOfBirth: withTime(born), dateOfJoining: withTime(joined) }]
  },

  getPositionCodeRoleholderHistory: asking =>
    askedPosition(asking).earlier.map(({ from, to, ...holder }) => {
      // Rounded to whole months before the split into years, so the rest stays below 12. 1100 days
      // are 36 months, "3 y 0 m"; 399 days are 13 months, "1 y 1 m".
      const months = Math.round(daysBetween(from, to) / 30.44)
      return {
        ...holder,
        employeePhoto: null,
        fromDate: withTime(from),
        toDate: withTime(to),
        duration: `${Math.floor(months / 12)} y ${months % 12} m`,
      }
    }),

  getPositionAttributeDetails: asking => attributeRows(asking.company, askedPosition(asking).units),

  getPositionCodeEmpLevelAttribute(asking) {
    // Only what the holder has of their own; what comes from the position is left out. The filter
    // drops the types without a value, as attributeRows writes a row for each type.
    const { own } = heldPosition(asking, asking.query.Employeecode)
    return attributeRows(asking.company, own)
      .filter(({ selected }) => selected)
      .map(row =>
        inPart(Object.fromEntries(Object.entries(row).map(([name, value]) => [name.toLowerCase(), value]))),
      )
  },

  getPositionCodeGeoLocation(asking) {
    // Read from the position's units, so a Location of the holder's own makes no difference.
    const { Location } = askedPosition(asking).units
    return Location
      ? inPart([{ locationAlias: Location, rangeInKM: 0.5, punchin: 'Y', punchOut: 'Y', login: 'N' }])
      : []
  },

  getPositionCodeEmployeeLocation(asking) {
    const { code, since, units } = askedPosition(asking)
    const place = {
      positionCode: code,
      locationAlias: `${units.Branch ?? 'Main'} office`,
      applicable: 'A',
      geoRange: null,
      rangeInKM: 2,
      punchin: true,
      punchOut: true,
      login: true,
      toDate: null,
    }
    // The start day is the one since which the holder has the position; without it the list is
    // empty.
    return { positionLocationconfig: since ? [{ ...place, fromDate: withTime(since) }] : [] }
  },
}
