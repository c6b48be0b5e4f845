/*
 * Takes the user from a tap to the nomination page with a branch settled. The branch must be in
 * sessionVars before the page opens or reloads.
 */
import { getCompanyCode } from '#base/identity'
import { textMessages } from '#base/texts'
import { sessionVars } from '#base/vars'
import { dashboardConfiguration, type RewardsConfiguration } from '#features/growth/rewards/configuration'
import { navigate, reloadPage } from '#frame/pages'
import { showPopup, tell } from '#frame/popups'
import { insist } from '#server/insist'
import { getNominationCategory } from './star.server'

export type Branch = RewardsConfiguration['dsBranchConfig'][number]

declare global {
  interface SessionVars {
    branchData: Branch
  }
}

/** Settles the branch, and opens its nomination. Only the bank has panels. */
export async function nominateEoM() {
  if (!getCompanyCode().includes('AMBRA')) return
  // Compared after the waits: if the user has gone elsewhere meanwhile, nothing opens.
  const from = location.hash
  await insist(getNominationCategory, 'Fail to fetch nomination category. Please try again.')
  const branches = (await dashboardConfiguration()).dsBranchConfig
  if (!branches.length)
    return tell('You are not a panel member of any branch', textMessages.messageTitle.errorTitle)
  // A single branch is taken without asking; a popup that yields no branch ends the matter below.
  const branch = branches.length > 1 ? await showPopup('rnrSelectEOMBranch', { branches }) : branches[0]
  if (!branch || location.hash !== from) return
  sessionVars.branchData = branch
  // The route would stay the same here, so a reload brings in the new branch.
  if (sessionVars.currentPage === 'rnrNominateEoM') await reloadPage()
  else navigate('rnrNominateEoM')
}
