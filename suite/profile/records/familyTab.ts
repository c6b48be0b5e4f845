import type { Answers } from '#suite/suite'
import { setUpMembers } from './family'
import { setUpIdentities } from './familyIdentity'
import { setUpNominations } from './nominations'

/** The tab's sections, in the order in which they show. */
export const setUp: Answers['setUp'] = company => {
  setUpMembers(company)
  setUpNominations(company)
  setUpIdentities(company)
}
