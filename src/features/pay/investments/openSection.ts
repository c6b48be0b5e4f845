import { navigate } from '#frame/pages'
import { investments, openDraft } from './store'

/** Opens a section to read it, or to declare from there on. */
export function showInvestmentDetails(sectionId: number, isWalking = false) {
  // Changes that came too late go: the user has read of them before.
  investments().set({ sectionId, isWalking, ...(isWalking && { draft: openDraft() }) })
  navigate('investmentDetails')
}
