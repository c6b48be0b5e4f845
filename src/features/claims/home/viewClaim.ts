import { settings } from '#base/settings'
import { t } from '#base/translate'
import { sessionVars } from '#base/vars'
import { navigate } from '#frame/pages'
import { alert, showPopup } from '#frame/popups'
import type { AnyView } from '#frame/view'
import { insist } from '#server/insist'
import type { ClaimInHand } from '../core/claimInHand'
import { kindOf } from '../core/kinds'
import { openStoredClaim } from '../core/stored.server'
import { unopened } from '../core/wanted'
import { inAddress } from '../core/year'
import { fetchAdvanceClaimsDetails, type PastClaim } from './home.server'

/** A returned advance can be sent again; the first generation also changes one that is still pending. */
const isChangeableAdvance = (row: PastClaim) =>
  kindOf(row) === 'advance' &&
  (row.status === 'Returned' || (row.status === 'Pending' && !settings.isSelvaneCustomer))

/** True once the advance has been changed. */
async function changeAdvance(row: PastClaim) {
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
async function viewClaim(row: PastClaim, replace: boolean): Promise<ClaimInHand | undefined> {
  const { ClaimId: claimId, claimTypeID: claimTypeId } = row
  const kind = kindOf(row)
  if (kind === 'lta')
    navigate(`ltaClaims/${inAddress({ claimtypeid: claimTypeId, claimcode: 'LTA', claimid: claimId })}`, {
      replace,
    })
  else if (kind === 'travelExpense') {
    sessionVars.travelExpense = { listed: row }
    navigate('travel_voucher', { replace })
  } else return insist(() => openStoredClaim(row), unopened)
}

interface Opening {
  /** Gets the claim that the standard form shows. */
  onOpen: (claim: ClaimInHand) => void
  /** It was changed where it stands. */
  onChange: () => unknown
  /** The user came for this one alone: the way back leads past the list. */
  isWanted?: boolean
}

/** Opens one of the user's claims from a list in `view`. */
export async function openPastClaim(
  { signal }: AnyView,
  row: PastClaim,
  { onOpen, onChange, isWanted = false }: Opening,
) {
  if (isChangeableAdvance(row)) return (await changeAdvance(row)) && onChange()
  const claim = await viewClaim(row, isWanted)
  if (claim && !signal.aborted) onOpen(claim)
}
