import { sessionVars } from '#base/vars'
import { toastAlert } from '#frame/toast'
import { type AnyView, t } from '#frame/view'
import { insist } from '#server/insist'

/** What the claims' page may be opened for. */
export interface ClaimWanted {
  /** The id of a claim that the user has tapped among their requests. */
  claim?: string
}

/** Whoever comes back from the claim's own page has seen it. */
export const isJustTapped = () => sessionVars.lastVisitedPage === 'transaction'

export const unopened = 'The claim could not be opened.'

/** Opens it, unless the user has gone on by the time it is found. */
export async function openWanted<Claim>(
  { signal }: AnyView,
  find: () => Promise<Claim | undefined>,
  open: (claim: Claim) => unknown,
) {
  const claim = await insist(find, unopened)
  if (signal.aborted) return
  if (claim) await open(claim)
  else toastAlert(t('Claims of earlier years are no longer listed here.'), 4000)
}
