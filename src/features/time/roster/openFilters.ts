/*
 * Opens the roster's filter popup after making sure that the store holds the attributes.
 */
import { textMessages } from '#base/texts'
import { showPopup } from '#frame/popups'
import { inWords } from '#server/errors'
import { ask } from '#server/servers'
import { getRosterAttributesForFilter } from './roster.server'
import { roster } from './store'

const inOwnWords = inWords(
  'Unable to fetch filters list, please try again.',
  textMessages.messageTitle.errorTitle,
)

/** The attributes are asked for once in a login, also where there are none. */
export async function showFiltersPopup(signal: AbortSignal) {
  // An empty array is truthy, so a login without attributes passes here and isn't asked again.
  if (!roster().value.attributeRosterListData) {
    const getAttributesList = () => getRosterAttributesForFilter().catch(inOwnWords)
    roster().set({ attributeRosterListData: await ask(getAttributesList) })
  }
  // Opened only after the wait above, so the store is filled by then.
  showPopup('rosterFiltersPopup', {}, signal)
}
