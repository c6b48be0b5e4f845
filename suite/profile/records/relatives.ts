/*
 * Reads the records that a person holds in section 253 and reshapes each into a plain relative
 * with a numeric id. A company without that section gives an empty list, not a refusal.
 */
import type { Company, Person } from '#suite/company'
import { findSection } from '../configuration'
import { recordsOf } from '../dossier'

const familySection = 253

/** A person's approved family, as certificates and declarations name it. */
export function relativesOf(company: Company, person: Person) {
  const section = findSection(company, familySection)
  return (section ? recordsOf(company, person, section) : []).map(({ id, values }) => ({
    id: Number(id),
    name: `${values.FirstName} ${values.LastName}`,
    relation: String(values.FamilyRelationID),
    born: String(values.DateofBirth),
    isDependant: !!values.IsDependant,
  }))
}
