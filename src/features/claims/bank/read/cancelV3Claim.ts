/*
 * Opens the popup that takes a claim back. The popup is handed the claim's id, a line that
 * describes the claim, the rules for the remark, and a `cancel` callback that sends the remark to
 * the server with the claim's id and type. Nothing is sent here before the popup calls that
 * callback.
 */
import { showPopup } from '#frame/popups'
import { html, t } from '#frame/view'
import { dayText } from '#ui/dayName'
import { cancelClaim } from '../../core/cancel.server'
import { remarksLimit, testRemarkForSpclChar } from '../filters'
import type { RecentClaim } from '../recentClaims.server'

/**
 * Without `whenEntered` the details leave out the day of application.
 */
type Cancelled = Pick<RecentClaim, 'claimRequestId' | 'claimTypeId' | 'claimTypeName'> &
  Partial<Pick<RecentClaim, 'whenEntered'>>

interface Asking {
  title?: string
  closesLast?: boolean
  show?: typeof showPopup
}

/** Takes a claim back, with a remark. True once it is cancelled: the caller then shows its list anew. */
export const cancelV3Claim = (
  { claimRequestId, claimTypeId, claimTypeName, whenEntered }: Cancelled,
  { title, closesLast = false, show = showPopup }: Asking = {},
) =>
  show('cancelClaim', {
    title,
    requestId: claimRequestId,
    details: html`<span class="py-2">
      <small>${t('Details:')}</small>
      ${t('Claim:')} ${claimTypeName} ${whenEntered ? `${t('Applied on:')} ${dayText(whenEntered)}` : ''}
    </span>`,
    closesLast,
    isRemarkNeeded: true,
    whenRemarkMissing: 'Please enter remarks!',
    typing: testRemarkForSpclChar,
    // Counts against the same `remarksLimit` that the filters export.
    counter: ({ length }: string) => `(${length} / ${remarksLimit})`,
    cancel: (remark: string) => cancelClaim({ ClaimID: claimRequestId, ClaimTypeID: claimTypeId }, remark),
  })
