import type { Company, Person } from '#suite/company'
import { sections } from './investments/sections'
import { declaredIn, figuresIn, submittedIn, yearOf } from './investments/years'

/** What a section of the year's declaration takes off the taxable income under the old regime, in whole rupees. */
export interface Relief {
  /** Letters and digits: it names the section's field in the tax simulator. */
  id: string
  name: string
  declared: number
  /** More than this doesn't count. */
  limit?: number
}

const previousEmployer = 41
const houseProperty = 'HouseProperty'

/** What a person's house property brings them in a year, as they declared it; less than 0 for a loss. */
const houseIncomeOf = (company: Company, person: Person, year?: number) =>
  declaredIn(yearOf(company, person, year), sections.find(({ relief }) => relief === houseProperty)!)

/** It is taxed beside the salary, under both regimes. */
export const rentalIncomeOf = (company: Company, person: Person, year?: number) =>
  Math.max(0, houseIncomeOf(company, person, year))

/** What a person earned earlier in the year elsewhere, by the latest proof or else as declared, and the tax on it. */
export function previousPayOf(company: Company, person: Person, year?: number) {
  const own = yearOf(company, person, year)
  const isPrevious = ({ InvestmentTypeId }: { InvestmentTypeId: number }) =>
    Number(InvestmentTypeId) === previousEmployer
  const proof = submittedIn(own).find(isPrevious)
  const [income = 0, , taxDeducted = 0] = proof ? figuresIn(proof) : [own.amounts[previousEmployer] ?? 0]
  return { income, taxDeducted }
}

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
