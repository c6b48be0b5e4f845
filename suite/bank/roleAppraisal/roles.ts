/*
 * Turns two tables of sample roles into the appraisal roles of a company and answers what request
 * handlers ask about them. Rows pass through roleOf, which works out dates, weightages and scores
 * from a row's stage and position, and rolesOf holds the result under kept. A handler starts from
 * its Asking: rolesAs picks the roles of the requested year in which the asker has a given part,
 * requestedRole narrows that to one id, and changeable lets it through if it belongs to the
 * current year. The remaining helpers match search text and filters and cut out a page.
 */
import { addDays, type Day, endOfMonth, financialYear, startOfMonth } from '#base/days'
import { todayOf } from '#suite/calendar'
import { type Company, nameOf, type Person, personOf } from '#suite/company'
import { type Asking, kept, refuse } from '#suite/suite'
import { allKras, kinds, subGroups } from './catalogue'

export interface Scores {
  /** By the KRA's id. */
  kras: Record<number, number>
  ease?: number
  discretionary: Record<string, number>
  grade?: string
  remark?: string
}

/** One role of one person in one assessment year, which is named by the year of its April. */
export interface Role {
  id: number
  year: number
  holder: Person
  /**
   * The catalogue's own object rather than a copy, so two roles of one kind can be compared by
   * identity.
   */
  kind: (typeof kinds)[keyof typeof kinds]
  subGroup: (typeof subGroups)[number]
  from: Day
  to: Day
  /**
   * Missing until the role is assigned; statusIdOf then answers 1 whatever else is set.
   */
  assignedOn?: Day
  /** By the KRA's id. */
  weightages: Record<number, number>
  beforeRevision?: Record<number, number>
  employeeFeedback?: string
  repaFeedBack?: string
  scores: Record<'REPA' | 'REVA', Scores>
  /**
   * Missing while the role is still open. A role that was sent back keeps the status its
   * assignment date gives it, while the other values lead to 4 or 5.
   */
  closure?: 'sentBack' | 'closed' | 'approved' | 'rescored'
}

export const todayAt = (company: Company) => todayOf(company)

/**
 * January to March still belong to the year before: a day in February 2025 gives 2024.
 */
export const thisYear = (company: Company) => financialYear(todayAt(company)).year

/** The servers write a day as its midnight. */
export const midnight = (day: Day) => `${day}T00:00:00`

/**
 * The first four stages exist for the samples alone and are not stored on a role; roleOf turns
 * them into an assignment date or the lack of one.
 */
type Stage = 'new' | 'cooling' | 'cooled' | 'running' | NonNullable<Role['closure']>

/** The months of a role are counted from April, which is 0. */
type Sample = [
  code: string,
  kind: keyof typeof kinds,
  subGroup: number,
  months: [number, number],
  Stage,
  grade?: string,
]

/**
 * A row's position feeds its id and its scores, so a row put in the middle changes those of the
 * rows after it. New rows belong at the end.
 */
const presentRoles: Sample[] = [
  ['E1001', 'credit', 12, [6, 11], 'new'],
  ['E1001', 'relations', 12, [0, 11], 'running'],
  ['E1001', 'compliance', 12, [0, 5], 'running'],
  ['E1001', 'branch', 12, [0, 2], 'running'],
  ['E1002', 'branch', 12, [0, 11], 'cooling'],
  ['E1003', 'credit', 11, [0, 11], 'cooled'],
  ['E1004', 'compliance', 11, [0, 5], 'sentBack', 'B'],
  ['E1005', 'compliance', 12, [0, 5], 'closed', 'AAA'],
  ['E1006', 'cash', 21, [0, 8], 'running'],
  ['E1007', 'relations', 22, [0, 5], 'approved'],
  ['E1008', 'service', 21, [0, 11], 'new'],
  ['E1009', 'relations', 11, [0, 8], 'closed'],
  ['E1010', 'service', 21, [8, 11], 'new'],
  ['E1011', 'service', 22, [0, 11], 'running'],
]

const formerRoles: Sample[] = [
  ['E1001', 'service', 22, [0, 11], 'approved', 'AA'],
  ['E1001', 'relations', 11, [6, 11], 'running'],
  ['E1002', 'credit', 11, [0, 11], 'closed'],
  ['E1003', 'service', 21, [0, 11], 'new'],
]

/**
 * A function, so that the two scorers of a role, and different roles, never share one record that
 * is changed in place.
 */
const noScores = (): Scores => ({ kras: {}, discretionary: {} })

function roleOf(company: Company, year: number, sample: Sample, index: number): Role {
  const [code, kindName, subGroupId, [first, last], stage, grade] = sample
  const kind = kinds[kindName]
  const april = `${year}-04-01`
  // Days since the assignment: 2 and 10 for the cooling stages, otherwise 60 for this year's roles
  // and 365 + 60 = 425 for last year's. Both of the latter are past the 30 days in statusIdOf, so
  // a running role comes out as 3 and a cooling or cooled one as 2.
  const daysAgo = { cooling: 2, cooled: 10 }[stage as string] ?? (thisYear(company) - year) * 365 + 60
  const closure = stage === 'sentBack' || stage === 'closed' || stage === 'approved' ? stage : undefined
  // KRAs with a default weightage of 0 or none at all are left out. The constant tuple keeps id
  // and weightage apart for Object.fromEntries.
  const usual = allKras.flatMap(({ id, defaultWeightage }) =>
    defaultWeightage ? [[id, defaultWeightage] as const] : [],
  )
  // Scores lie 2 to 5 points below the weightage, depending on the row: at index 6 a weightage of
  // 10 gives 10 - 2 - 2 = 6. This local name hides the exported function given within roleOf.
  const given = {
    kras: Object.fromEntries(usual.map(([id, weightage]) => [id, weightage - 2 - (index % 4)])),
    ease: index % 2 ? 8 : undefined,
    discretionary: { LEAD: 4, TEAM: 4.5, CUST: 3.5, INIT: 4 },
    grade,
  }
  // Index 0 of 2025 gets the id 25 * 100 + 0 + 1 = 2501, which leaves room for 99 rows a year. The
  // months [6, 11] run from October to the end of March in the following calendar year. A kind
  // without ease gets KRA 3 at a weightage of 10 on top of the usual ones.
  return {
    id: (year % 100) * 100 + index + 1,
    year,
    holder: personOf(company, code),
    kind,
    subGroup: subGroups.find(({ empSubGrpID }) => empSubGrpID === subGroupId)!,
    from: startOfMonth(april, first),
    to: endOfMonth(april, last),
    assignedOn: stage === 'new' ? undefined : addDays(todayAt(company), -daysAgo),
    weightages: stage === 'new' ? {} : Object.fromEntries(kind.hasEase ? usual : [...usual, [3, 10]]),
    employeeFeedback: stage === 'cooled' ? 'The deposit target is high for a new branch.' : undefined,
    scores: { REPA: closure ? given : noScores(), REVA: noScores() },
    closure,
  }
}

/**
 * The index starts again at 0 for the former roles; their ids still differ from the present ones
 * because the year is part of the id.
 */
export const rolesOf = kept(company => [
  ...presentRoles.map((sample, index) => roleOf(company, thisYear(company), sample, index)),
  ...formerRoles.map((sample, index) => roleOf(company, thisYear(company) - 1, sample, index)),
])

/** An assignment is complete after a month. */
export function statusIdOf(company: Company, { assignedOn, closure }: Role) {
  if (!assignedOn) return 1
  if (closure === 'closed') return 4
  if (closure === 'approved' || closure === 'rescored') return 5
  // A role assigned exactly 30 days ago is still 2, as the comparison is strict; from the 31st day
  // it is 3.
  return addDays(assignedOn, 30) < todayAt(company) ? 3 : 2
}

export const repaOf = (company: Company, { holder }: Role) => personOf(company, holder.manager)
export const revaOf = (company: Company, role: Role) => personOf(company, repaOf(company, role).manager)

export type Party = 'holder' | 'repa' | 'reva'

/**
 * The whole table is built before one entry is picked, so both managers are looked up even when
 * the question is about the holder. People are compared by code.
 */
export const isParty = ({ company, person }: Asking, role: Role, party: Party) =>
  ({ holder: role.holder, repa: repaOf(company, role), reva: revaOf(company, role) })[party].code ===
  person.code

/** A request's value, wherever it stands and however its name is cased. */
export const given = ({ query, body }: Asking, name: string) =>
  Object.entries({ ...query, ...body }).find(([own]) => own.toLowerCase() === name.toLowerCase())?.[1]

/** The roles of the request's year in which the asker is one of these parties. */
export const rolesAs = (asking: Asking, ...parties: Party[]) =>
  rolesOf(asking.company).filter(
    role =>
      role.year === Number(given(asking, 'AssessmentYearId')) &&
      parties.some(party => isParty(asking, role, party)),
  )

/**
 * Also the answer for an id that does not exist, so the asker cannot tell a missing role from
 * somebody else's.
 */
export const notYours = () => refuse('This role is not open to you.')

/** The role that a request names by its number. */
export const requestedRole = (asking: Asking, ...parties: Party[]) =>
  rolesAs(asking, ...parties).find(({ id }) => id === Number(given(asking, 'CDSRequestId'))) ?? notYours()

/** The role, where its year is open for changes. */
export const changeable = (company: Company, role: Role) =>
  role.year === thisYear(company) ? role : refuse('This assessment year is closed.')

export const holderOf = ({ holder }: Role) => ({
  employeeName: nameOf(holder),
  employeeCode: holder.code,
  employeePhoto: holder.photo || null,
})

/** The newest member of staff has no posting on record yet. */
export const locationOf = ({ holder }: Role) => (holder.code === 'E1010' ? null : 'Pune Camp')

export const cohortOf = ({ kind, subGroup }: Role) =>
  `${subGroup.empSubGrpDescription}, ${kind.type.toLowerCase()}`

/**
 * Pages count from 1: page 2 with a size of 10 gives rows 10 to 19. Without a size the first page
 * holds all rows, and a page past the end is empty.
 */
export function onPage<T>(rows: T[], { PageIndex = '1', PageSize }: Asking['query']) {
  const size = Number(PageSize ?? rows.length)
  return rows.slice((Number(PageIndex) - 1) * size, Number(PageIndex) * size)
}

/**
 * An empty or missing search text is part of any text, so it lets each row through.
 */
export const hasText = (searched = '', ...texts: string[]) =>
  texts.some(text => text.toLowerCase().includes(searched.trim().toLowerCase()))

/**
 * Ids are compared whole, so a filter of '12' does not match 1. No filter lets everything pass.
 */
export const hasStatus = ({ StatusId }: Asking['query'], id: number) =>
  !StatusId || StatusId.split(',').includes(String(id))

/** The roles that fit a list's search text and its filter's units. */
export const narrowed = (roles: Role[], query: Asking['query']) =>
  roles.filter(
    ({ holder, kind, subGroup }) =>
      hasText(query.SearchText, nameOf(holder), holder.code, kind.name) &&
      [
        [query.EmployeeGroupUnitId, subGroup.empGrpID],
        [query.EmployeeSubGroupUnitId, subGroup.empSubGrpID],
        [query.RoleCategoryId, kind.category],
      ].every(([wanted, own]) => !wanted || Number(wanted) === own),
  )
