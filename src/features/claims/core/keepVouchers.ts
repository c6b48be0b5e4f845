import { stays } from '#frame/unsent'
import type { AnyView } from '#frame/view'
import type { ClaimInHand } from './claimInHand'

/** A claim's vouchers stand there again after the phone has ended the app. */
export function keepVouchers(view: AnyView, claim: ClaimInHand) {
  claim.keeper = view
  stays(view, 'vouchers', {
    as: () => `claim ${claim.id || `of type ${claim.typeId}, ${claim.year}`}`,
    isEntered: true,
    get: () => claim.unsent,
    set: held => claim.takeBack(held),
  })
}
