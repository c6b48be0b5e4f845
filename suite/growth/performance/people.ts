import { type Company, findPerson, type Person } from '#suite/company'
import { refuse } from '#suite/suite'

/** A person's number at the performance server: E1001 is 1001, M1001 is 2001, H1001 is 3001. */
export const idOf = ({ code }: Person) => 'EMHP'.indexOf(code[0]!) * 1000 + Number(code.slice(1))

export const personById = (company: Company, id: unknown) =>
  company.people.find(person => idOf(person) === Number(id)) ?? refuse('There is no such employee.')

const grades: Record<string, string> = {
  E1001: 'f1',
  E1002: 'F2',
  E1003: 'c',
  E1004: 'g4',
  E1005: 'e',
  E1006: 'g3',
  E1007: 'g3',
  M1001: 'b',
  H1001: 'a',
}

export const gradeOf = ({ code }: Person): string | null => grades[code] ?? null

/** Who has no manager stands for their own. */
export const managerOf = (company: Company, person: Person) => findPerson(company, person.manager) ?? person
