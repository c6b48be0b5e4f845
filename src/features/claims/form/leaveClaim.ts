import { onBack } from '#frame/pages'
import { confirm } from '#frame/popups'
import { t } from '#frame/translate'
import type { ClaimInHand } from '../core/claimInHand'

/** Asks first where leaving would lose vouchers. */
export const mayLeave = async (claim: ClaimInHand) =>
  !claim.isUnsaved ||
  !!(await confirm({
    title: t('Leave this claim?'),
    message: t('Its vouchers have not been saved.'),
    btnText: t('Leave'),
    isDanger: true,
  }))

/** Makes the phone's and the header's "back" do what the form's own button does. */
export const takeBack = (back: () => unknown, signal: AbortSignal) =>
  onBack(() => {
    back()
    return true
  }, signal)
