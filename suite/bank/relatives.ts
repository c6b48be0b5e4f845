/*
 * Gives one list of relatives for pensioners and employees alike, reading whichever source applies
 * and bringing its rows to a common shape.
 */
import type { Company, Person } from '#suite/company'
import { membersOf } from '#suite/profile/records/family'
import { profileOf } from './pensionerProfiles'
import { pensionOf } from './pensioners'

export interface Relative {
  /**
   * A pensioner's record holds it as text, so 81 is turned into a number there.
   */
  familyId: number
  name: string
  relation: string
  isDependant: boolean
  /**
   * Left undefined for a pensioner's relatives, whose records do not say; do not read that as no.
   */
  isDifferentlyAbled?: boolean
}

/** A pensioner's family is in the pensioners' service, an employee's in the profile. */
export const relativesOf = (company: Company, person: Person): Relative[] =>
  pensionOf(company, person)
    ? profileOf(company, person).dependants.map(({ FamilyId, Name, Relation }) => ({
        familyId: Number(FamilyId),
        name: String(Name),
        relation: String(Relation),
        isDependant: true,
      }))
    : membersOf(company, person).map(({ id, name, relation, isDependant, values }) => ({
        familyId: id,
        name,
        relation,
        isDependant,
        isDifferentlyAbled: values.DisabledDifferentlyabled === 'Yes',
      }))
