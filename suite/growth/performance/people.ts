/*
 * Looks up employees by their number and gives their grade and manager, with idOf as the one
 * source for ids that are sent and ids that are looked up.
 */
import { type Company, findPerson, numberOf, type Person } from '#suite/company'
import { refuse } from '#suite/suite'

export const idOf = numberOf

/**
 * Takes numbers and numeric text alike.
 */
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
