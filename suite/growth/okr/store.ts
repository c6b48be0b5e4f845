/*
 * Holds a company's objectives, teams and activities, and decides who may see or change an
 * objective. The tree is one flat list whose entries point up to their parent; children are
 * searched for, and a parent's progress and status are computed anew at each call. The lists start
 * from the samples and are then changed in place by the callers. `okrOf` finds what the asker may
 * see, and `editableOkr` adds the right to edit.
 */
import { type Company, type Person, personOf } from '#suite/company'
import { type Asking, kept, refuse } from '#suite/suite'
import { type Sample, sampleTree } from './samples'

/**
 * The order carries meaning: a smaller number is a higher level, and alignment compares them with
 * `<=`.
 */
export const [organization, team, individual] = [8, 9, 10]

export interface Team {
  id: number
  name: string
  roles: Map<Person, 'leader' | 'admin' | 'member'>
}

export interface Okr {
  id: number
  /**
   * Absent at the top of a tree. Compared by identity, so it must be the object from the list and
   * not a copy.
   */
  parent?: Okr
  type: number
  title: string
  description: string | null
  /** YYYY-MM-DD */
  start: string
  end: string
  owner: Person
  team?: Team
  isPrivate: boolean
  /** Newest first. */
  checkIns: { progress: number; status: number; by: Person; time: number }[]
}

type Asker = Pick<Asking, 'company' | 'person'>

const counterOf = kept(() => ({ last: 100 }))

/**
 * One series serves objectives, comments and their files, starting at 101, so their ids never
 * coincide within a company.
 */
export const nextId = (company: Company) => ++counterOf(company).last

export const teamsOf = kept((company): Team[] => [
  {
    id: 1,
    name: 'Production',
    roles: new Map([
      [personOf(company, 'M1001'), 'leader'],
      [personOf(company, 'E1001'), 'member'],
      [personOf(company, 'E1002'), 'admin'],
    ]),
  },
])

/** The company's whole tree, oldest first. */
export const okrsOf = kept(company => {
  // The nested parts and the owner's code are taken out first, so that the spread adds only fields
  // that an objective has. The defaults before the spread give way to what the sample sets.
  const grow = ({ beneath = [], checkIn, owner: code, ...sample }: Sample, parent?: Okr): Okr[] => {
    const owner = personOf(company, code)
    const okr: Okr = {
      description: null,
      isPrivate: false,
      ...sample,
      id: nextId(company),
      parent,
      owner,
      team: sample.type === team ? teamsOf(company)[0] : undefined,
      checkIns: checkIn ? [{ ...checkIn, by: owner, time: company.now() - 3 * 86_400_000 }] : [],
    }
    // The parent comes before its descendants, so list order and ids both rise from the top down.
    return [okr, ...beneath.flatMap(child => grow(child, okr))]
  }
  return sampleTree(company).flatMap(sample => grow(sample))
})

/** Newest first. */
export const activitiesOf = kept(company =>
  okrsOf(company).flatMap(okr =>
    okr.checkIns.map(({ progress, by, time }) => ({ okr, by, time, text: `Checked in at ${progress}%` })),
  ),
)

export const addActivity = ({ company, person }: Asker, okr: Okr, text: string) =>
  void activitiesOf(company).unshift({ okr, by: person, time: company.now(), text })

export const childrenOf = (company: Company, okr: Okr) =>
  okrsOf(company).filter(({ parent }) => parent === okr)

/** The nearest first. */
export const ancestorsOf = ({ parent }: Okr): Okr[] => (parent ? [parent, ...ancestorsOf(parent)] : [])

export const isWithin = (okr: Okr, top: Okr) => okr === top || ancestorsOf(okr).includes(top)

/**
 * Averages the direct children, each rounded and of equal weight, however much lies beneath them.
 * Children at 80 and 40 give 60; beside siblings at 30 and 60 that makes 50 one level up.
 */
export function progressOf(company: Company, okr: Okr): number {
  const children = childrenOf(company, okr)
  if (!children.length) return okr.checkIns.at(0)?.progress ?? 0
  return Math.round(children.reduce((sum, child) => sum + progressOf(company, child), 0) / children.length)
}

/** A parent has the status that its children share, else the most worrying one, else it is on track. */
export function statusOf(company: Company, okr: Okr): number | null {
  const statuses = childrenOf(company, okr).map(child => statusOf(company, child))
  if (!statuses.length) return okr.checkIns.at(0)?.status ?? null
  // Status 3 outranks 2, so children with 1, 2 and 1 give 2. Other mixtures, such as 1 and 4 or
  // null and 5, give 1; if no child has a status, the parent's is null as well.
  return new Set(statuses).size === 1 ? statuses[0]! : ([3, 2].find(one => statuses.includes(one)) ?? 1)
}

export const isOkrAdmin = ({ roles }: Person) => roles.includes('okradmin')

export const managesOkrs = (person: Person) => isOkrAdmin(person) || person.roles.includes('orgokrmanager')

/**
 * A team's admin counts as much as its leader. Without a team, or for someone outside it, the
 * empty string matches neither role.
 */
export const leads = (person: Person, team?: Team) =>
  ['leader', 'admin'].includes(team?.roles.get(person) ?? '')

export const maySee = (person: Person, okr: Okr) =>
  !okr.isPrivate || okr.owner === person || isOkrAdmin(person)

/**
 * Does not look at privacy; `editableOkr` asks `okrOf` first, so a right to edit is of no use for
 * an objective one may not see.
 */
export const mayEdit = (person: Person, okr: Okr) =>
  okr.owner === person || leads(person, okr.team) || (okr.type === organization && managesOkrs(person))

/**
 * A hidden objective gets the same refusal as a missing one, so the answer doesn't tell them
 * apart.
 */
export const okrOf = ({ company, person }: Asker, id: unknown) =>
  okrsOf(company).find(okr => okr.id === Number(id) && maySee(person, okr)) ??
  refuse('This objective does not exist any more.')

export function editableOkr(asker: Asker, id: unknown) {
  const okr = okrOf(asker, id)
  return mayEdit(asker.person, okr) ? okr : refuse('You may not change this objective.')
}

export const sentTime = (time: number) => new Date(time).toISOString()
