import { financialYear } from '#base/days'
import { todayOf } from '#suite/calendar'
import type { Company, Person } from '#suite/company'
import { kept } from '#suite/suite'

export type Regime = 'Old' | 'New'

interface Choice {
  regime: Regime
  /** YYYY-MM-DD */
  on: string
}

/** The regime that a person was under before choosing one in the app. */
export const startingRegimeOf = ({ code }: Person): Regime => (code === 'E1003' ? 'New' : 'Old')

const choices = kept(company => {
  const { first } = financialYear(todayOf(company))
  const atFirst = (person: Person): Choice[] =>
    person.joined < first ? [{ regime: startingRegimeOf(person), on: first }] : []
  return new Map(company.people.map(person => [person.code, atFirst(person)]))
})

/** The regimes that a person has chosen for this year, the latest first. */
export const choicesOf = (company: Company, person: Person) => choices(company).get(person.code) ?? []

export const regimeOf = (company: Company, person: Person) =>
  choicesOf(company, person)[0]?.regime ?? startingRegimeOf(person)
