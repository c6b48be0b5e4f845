import { alert } from '#frame/popups'
import { type AnyView, t } from '#frame/view'
import { select } from '#ui/choices'
import type { ClaimInHand } from './claimInHand'
import { claimTypeRefusal } from './kinds'

/** The choice of a claim's type, as long as the claim has no voucher. One that can't be claimed now says why. */
export const typeChoice = (view: AnyView, claim: ClaimInHand, onChosen?: () => void) =>
  select({
    id: 'claimType',
    label: t('Category'),
    value: claim.typeId,
    choices: claim.types.map(({ claimTypeID: value, claimDesc: label }) => ({ value, label })),
    isDisabled: claim.vouchers.length > 0 || !!claim.id,
    onChange(id) {
      const type = claim.types.find(({ claimTypeID }) => claimTypeID === id)!
      view.requestUpdate()
      if (type.validationMessage) return void alert({ title: claimTypeRefusal(type) })
      claim.typeId = id
      claim.keeper?.requestUpdate()
      onChosen?.()
    },
  })
