import {
  type Company,
  isAdmin,
  isSameCode,
  type Person,
  personInCare,
  personOf,
  reportsOf,
} from '#suite/company'
import { kept, refuse } from '#suite/suite'

const firstNames = 'Amol Bhavna Chetan Divya Ganesh Hema Kiran Lata Manoj Nisha'.split(' ')
const lastNames = 'Bhosale Chavan Kamble More Pawar Sawant'.split(' ')

/** Only the roster, the time card and team attendance know them. */
const contractWorkersOf = kept(company =>
  lastNames
    .flatMap(lastName => firstNames.map(firstName => ({ firstName, lastName })))
    .map(
      (name, index): Person => ({
        ...personOf(company, 'E1006'),
        ...name,
        code: `C${2001 + index}`,
        manager: 'H1001',
        department: index % 3 ? 'Packing' : 'Production',
        designation: index % 3 ? 'Packer' : 'Line Operator',
        formerPosts: [],
        photo: index % 12 ? '' : `worker${index}.png`,
      }),
    ),
)

/** Whose time a person looks after: an administrator the whole plant's. */
export const workersOf = (company: Company, asker: Person) =>
  isAdmin(asker)
    ? [
        ...company.people.filter(person => person !== asker && !person.roles.includes('pensioner')),
        ...contractWorkersOf(company),
      ]
    : reportsOf(company, asker)

/** `personInCare`, with the contract workers. */
export function workerInCare(company: Company, asker: Person, code: unknown) {
  const worker = contractWorkersOf(company).find(one => isSameCode(one.code, code))
  if (!worker) return personInCare(company, asker, code)
  return isAdmin(asker) ? worker : refuse('This employee is not in your team.')
}

interface Planned {
  /** The shift's id. */
  shift?: string
  isOff?: boolean
}

/** What the roster has changed, by the employee's code and the date. */
const planOf = kept(() => new Map<string, Planned>())

export const plannedOn = (company: Company, { code }: Person, date: string) =>
  planOf(company).get(`${code} ${date}`)

export function plan(company: Company, person: Person, date: string, change: Planned) {
  planOf(company).set(`${person.code} ${date}`, { ...plannedOn(company, person, date), ...change })
}
