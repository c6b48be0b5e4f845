import { financialYear } from '#base/days'
import { firstDayOf } from '#suite/calendar'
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
  const { first } = financialYear(firstDayOf(company))
  const atFirst = (person: Person): Choice[] =>
    person.joined < first ? [{ regime: startingRegimeOf(person), on: first }] : []
  return new Map(company.people.map(person => [person.code, atFirst(person)]))
})

/** The regimes that a person has chosen, the latest first. */
export const choicesOf = (company: Company, person: Person) => choices(company).get(person.code) ?? []

/** The regime of a year: the last one chosen until its end. */
export const regimeOf = (company: Company, person: Person, year = Infinity) =>
  choicesOf(company, person).find(({ on }) => financialYear(on).year <= year)?.regime ??
  startingRegimeOf(person)
