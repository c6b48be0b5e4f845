import { settings } from '#base/settings'
import { t } from '#base/translate'
import { sessionVars } from '#base/vars'
import { navigate } from '#frame/pages'
import { alert, showPopup } from '#frame/popups'
import { insist } from '#server/insist'
import type { ClaimInHand } from '../core/claimInHand'
import { kindOf } from '../core/kinds'
import { openStoredClaim } from '../core/stored.server'
import { unopened } from '../core/wanted'
import { inAddress } from '../core/year'
import { fetchAdvanceClaimsDetails, type PastClaim } from './home.server'

/** A returned advance can be sent again; the first generation also changes one that is still pending. */
export const isChangeableAdvance = (row: PastClaim) =>
  kindOf(row) === 'advance' &&
  (row.status === 'Returned' || (row.status === 'Pending' && !settings.isSelvaneCustomer))

/** True once the advance has been changed. */
export async function changeAdvance(row: PastClaim) {
  const advance = await insist(() => fetchAdvanceClaimsDetails(row), unopened)
  if (!advance) return void alert({ title: t('No data found') })
  return showPopup('advClaimsPopup', {
    data: { claimactamt: advance.AppliedAmount, finalamt: advance.AdvanceAmount },
    // The history holds this year's claims.
    year: 'CY',
    selectedType: advance.ClaimTypeId || row.claimTypeID,
    editObj: {
      transactionId: advance.TransactionId || row.ClaimId,
      selectedClaimTypes: advance.SelectedClaimTypes,
      remarks: advance.Remarks,
    },
  })
}

/** Leads to the page of a kind that has its own; gives any other claim for the standard form. */
export async function viewClaim(row: PastClaim): Promise<ClaimInHand | undefined> {
  const { ClaimId: claimId, claimTypeID: claimTypeId } = row
  const kind = kindOf(row)
  if (kind === 'lta')
    navigate(`ltaClaims/${inAddress({ claimtypeid: claimTypeId, claimcode: 'LTA', claimid: claimId })}`)
  else if (kind === 'travelExpense') {
    sessionVars.travelExpense = { listed: row }
    navigate('travel_voucher')
  } else return insist(() => openStoredClaim(row), unopened)
}
