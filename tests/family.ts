/*
 * Puts a family section before the others in each company's profile, filled with the same three
 * relatives for everybody. A second call on the same suite would add the section again.
 */
import { sectionsOf } from '#suite/profile/configuration'
import type { Suite } from '#suite/suite'

const members = [
  { FirstName: 'Vivek', FamilyRelationID: 'Spouse', DateofBirth: '1988-11-02', IsDependant: false },
  { FirstName: 'Radha', FamilyRelationID: 'Mother', DateofBirth: '1965-10-17', IsDependant: true },
  { FirstName: 'Aditya', FamilyRelationID: 'Son', DateofBirth: '2015-04-05', IsDependant: true },
]

/** Gives everybody a spouse, and a mother and a son who depend on them. */
export function withFamily(suite: Suite) {
  for (const company of suite.companies.values())
    sectionsOf(company).unshift({
      id: 253,
      tabId: 5,
      code: 'FamilyDetails',
      name: 'Family members',
      hasRows: true,
      fields: [],
      // Copies each member, so that no two persons share a row.
      seed: ({ lastName }) => members.map(member => ({ ...member, LastName: lastName })),
    })
}
