import { navigate } from '#frame/pages'
import { investments, openDraft } from './store'

/** Opens a section to read it, or to declare it alone or all from there on. */
export function showInvestmentDetails(sectionId: number, declaring?: 'one' | 'all') {
  // Changes that came too late go: the user has read of them before.
  investments().set({ sectionId, declaring, ...(declaring && { draft: openDraft() }) })
  navigate('investmentDetails')
}
