import { onBack } from '#frame/pages'
import { confirm } from '#frame/popups'
import { t } from '#frame/translate'
import type { ClaimInHand } from '../core/claimInHand'

/** Asks first where leaving would lose vouchers, or details that the claim has beside them. */
export const mayLeave = async (claim: ClaimInHand, { hasDetails = false } = {}) =>
  !(claim.isUnsaved || hasDetails) ||
  !!(await confirm({
    title: t('Leave this claim?'),
    message: t(
      hasDetails ? 'What you have entered has not been saved.' : 'Its vouchers have not been saved.',
    ),
    btnText: t('Leave'),
    isDanger: true,
  }))

/** Makes the phone's and the header's "back" do what the form's own button does. */
export const takeBack = (back: () => unknown, signal: AbortSignal) =>
  onBack(() => {
    back()
    return true
  }, signal)
