import type { Company, Person } from '#suite/company'
import { sections } from './investments/sections'
import { declaredIn, yearOf } from './investments/years'

/** What a section of the year's declaration takes off the taxable income under the old regime, in whole rupees. */
export interface Relief {
  /** Letters and digits: it names the section's field in the tax simulator. */
  id: string
  name: string
  declared: number
  /** More than this doesn't count. */
  limit?: number
}

const houseProperty = 'HouseProperty'

/** What a person's house property brings them in a year, as they declared it; less than 0 for a loss. */
const houseIncomeOf = (company: Company, person: Person, year?: number) =>
  declaredIn(yearOf(company, person, year), sections.find(({ relief }) => relief === houseProperty)!)

/** It is taxed beside the salary, under both regimes. */
export const rentalIncomeOf = (company: Company, person: Person, year?: number) =>
  Math.max(0, houseIncomeOf(company, person, year))

/** What a person has declared for a financial year, by section. */
export const reliefsOf = (company: Company, person: Person, year?: number): Relief[] =>
  sections.flatMap(section => {
    const { relief: id, name, limit } = section
    if (!id) return []
    if (id === houseProperty) {
      const loss = Math.max(0, -houseIncomeOf(company, person, year))
      return [{ id, name: 'Loss from house property', declared: loss, limit }]
    }
    return [{ id, name, declared: declaredIn(yearOf(company, person, year), section), limit }]
  })
