import { alert } from '#frame/popups'
import { textMessages } from '#frame/texts'
import { t } from '#frame/translate'
import { sessionVars } from '#session/vars'

declare global {
  interface SessionVars {
    /** The company's own words for refusing proofs under the new tax regime. */
    proofSubmissionMessage: string
  }
}

/** Tells why a proof can't be added under the new tax regime. */
export const showNewTaxRegimeProofDialog = () =>
  alert({
    title: t(textMessages.messageTitle.ohSnapTitle),
    message: t(sessionVars.proofSubmissionMessage || textMessages.messages.newTaxRegimeAddProofMsg),
  })
