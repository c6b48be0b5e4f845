import { textMessages } from '#base/texts'
import { showPopup } from '#frame/popups'
import { RequestError } from '#server/errors'
import { ask } from '#server/servers'
import { getRosterAttributesForFilter } from './roster.server'
import { roster } from './store'

function reword(error: unknown): never {
  if (!(error instanceof RequestError)) throw error
  const message = error.told || 'Unable to fetch filters list, please try again.'
  throw new RequestError(message, error.status, '', textMessages.messageTitle.errorTitle)
}

/** The attributes are asked for once in a login, also where there are none. */
export async function showFiltersPopup(signal: AbortSignal) {
  if (!roster().value.attributeRosterListData) {
    const getAttributesList = () => getRosterAttributesForFilter().catch(reword)
    roster().set({ attributeRosterListData: await ask(getAttributesList, () => undefined, {}) })
  }
  showPopup('rosterFiltersPopup', {}, signal)
}
