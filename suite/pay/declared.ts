import type { Company, Person } from '#suite/company'

/** What a section of the year's declaration takes off the taxable income under the old regime, in whole rupees. */
export interface Relief {
  /** Letters and digits: it names the section's field in the tax simulator. */
  id: string
  name: string
  declared: number
  /** More than this doesn't count. */
  limit?: number
}

/** What a person has declared for this financial year, by section. */
export const reliefsOf = (_company: Company, _person: Person): Relief[] => [
  { id: 'HouseRent', name: 'House rent', declared: 0, limit: 120_000 },
  { id: 'Section80C', name: 'Savings and insurance (80C)', declared: 0, limit: 150_000 },
  { id: 'Section80D', name: 'Health insurance (80D)', declared: 0, limit: 25_000 },
]
