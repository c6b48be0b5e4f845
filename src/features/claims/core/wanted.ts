import { sessionVars } from '#base/vars'
import { toastAlert } from '#frame/toast'
import { t } from '#frame/view'

/** What the claims' page may be opened for. */
export interface ClaimWanted {
  /** The id of a claim that the user has tapped among their requests. */
  claim?: string
}

/** Whoever comes back from the claim's own page has seen it. */
export const isJustTapped = () => sessionVars.lastVisitedPage === 'transaction'

export const tellNotListed = () => toastAlert(t('Claims of earlier years are no longer listed here.'), 4000)
