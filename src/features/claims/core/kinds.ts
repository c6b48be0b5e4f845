import { settings } from '#base/settings'
import { shownText } from '#server/read'
import type { ClaimType } from './types.server'

declare global {
  interface Settings {
    /** Travel expenses are claimed in their own variant of the form. */
    enableDisableTravelExpenseClaims: boolean
  }
}

/** Which screen files a claim of this type. */
export function kindOf({
  userform,
  claimCode,
  subModuleCode,
}: Pick<ClaimType, 'userform' | 'claimCode' | 'subModuleCode'>) {
  if (userform === 'LeaveTravelAllowance.aspx') return 'lta'
  if (userform === 'AdvanceClaim.aspx') return 'advance'
  if (claimCode.toLowerCase() === 'transport_travel_claim_trip') return 'trip'
  return subModuleCode === 'TRF' && settings.enableDisableTravelExpenseClaims ? 'travelExpense' : 'standard'
}

/** The claim form files it, so the user may turn to it from any other of these. */
export const isInClaimForm = (type: ClaimType) => ['standard', 'travelExpense'].includes(kindOf(type))

/** Why the type can't be claimed now, as plain text; empty where it can. */
export const claimTypeRefusal = ({ validationMessage }: ClaimType) =>
  shownText(validationMessage.replace(/<[^>]*>/g, '')).trim()
