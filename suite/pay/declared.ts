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

/** What a person has declared for a financial year, by section. */
export const reliefsOf = (company: Company, person: Person, year?: number): Relief[] =>
  sections.flatMap(section => {
    const { relief: id, name, limit } = section
    const total = declaredIn(yearOf(company, person, year), section)
    // Of a house property it is the loss that counts.
    const declared = id === 'HouseProperty' ? Math.max(0, -total) : total
    return id ? [{ id, name, declared, limit }] : []
  })
