import { sessionVars } from '#base/vars'
import { type Candidate, getReferredCandidates } from './referrals.server'

declare global {
  interface SessionVars {
    referralsData: { candidateList: Candidate[] }
  }
}

/** Gets the first of the user's referrals before their page opens. */
export async function beforeReferrals() {
  sessionVars.referralsData = { candidateList: await getReferredCandidates(1) }
}

/** Those that were fetched ahead serve once: a later visit reads anew. */
export function takeFetchedAhead() {
  const fetched = sessionVars.referralsData?.candidateList
  sessionVars.referralsData = undefined
  return fetched
}
