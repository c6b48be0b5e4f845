import { isCovered } from '#frame/loader'
import { onBack } from '#frame/pages'
import { confirm } from '#frame/popups'
import { t } from '#frame/translate'
import type { ClaimInHand } from '../core/claimInHand'

/** Asks first where leaving would lose vouchers, or details that the claim has beside them. */
export async function mayLeave(claim?: ClaimInHand, { hasDetails = false } = {}) {
  if (!claim?.isUnsaved && !hasDetails) return true
  // It may be on its way to the servers: the question would still stand there once it has been saved.
  if (isCovered()) return false
  const message = hasDetails
    ? 'What you have entered has not been saved.'
    : 'Its vouchers have not been saved.'
  const question = { title: t('Leave this claim?'), message: t(message), btnText: t('Leave') }
  return !!(await confirm({ ...question, isDanger: true }))
}

/** Makes the phone's and the header's "back" do what the form's own button does. */
export const takeBack = (back: () => unknown, signal: AbortSignal) =>
  onBack(() => {
    back()
    return true
  }, signal)
