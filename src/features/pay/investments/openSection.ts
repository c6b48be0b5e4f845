import { navigate } from '#frame/pages'
import { investments, openDraft } from './store'

/** Opens a section to read it, or to declare from there on, with what is missing in it marked. */
export function showInvestmentDetails(sectionId: number, isWalking = false, isChecked = false) {
  // Changes that came too late go: the user has read of them before.
  investments().set({ sectionId, isWalking, isChecked, ...(isWalking && { draft: openDraft() }) })
  navigate('investmentDetails')
}
