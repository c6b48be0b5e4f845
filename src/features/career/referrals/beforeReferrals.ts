import { sessionVars } from '#session/vars'
import { type Candidate, getReferredCandidates } from './referrals.server'

declare global {
  interface SessionVars {
    referralsData: {
      isListViewOpen: boolean
      candidateList: Candidate[]
      currentFormElements: unknown[]
    }
  }
}

/** Gets the first of the user's referrals, and how the list is shown, before its page opens. */
export async function beforeReferrals() {
  if (!['list', 'grid'].includes(localStorage.getItem('referral_view') ?? ''))
    localStorage.setItem('referral_view', 'list')
  const { Candidatelist } = await getReferredCandidates()
  sessionVars.referralsData = {
    isListViewOpen: false,
    candidateList: Candidatelist,
    currentFormElements: [],
  }
}
