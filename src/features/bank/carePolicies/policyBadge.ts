/*
 * Draws the badge for a transaction's status: the status picks the tone, and the server's own word
 * goes before the usual name.
 */
import { nothing } from '#frame/view'
import { badge, type Tone } from '#ui/badge'
import type { PolicyStatus } from './replies'

const policyStatusEnum: Record<PolicyStatus, [Tone, string]> = {
  draft: ['warning', 'Draft'],
  confirmed: ['primary', 'Confirmed'],
  approved: ['success', 'Approved'],
  rejected: ['danger', 'Rejected'],
}

/** A transaction's status, in the server's word where it has one. */
export function policyBadge(of: {
  transactionStatus: PolicyStatus | undefined
  transactionStatusValue: string
}) {
  // An unknown status leaves both unset; a server word still shows, in the secondary tone.
  const [tone, usualName] = of.transactionStatus ? policyStatusEnum[of.transactionStatus] : []
  const name = of.transactionStatusValue || usualName
  return name ? badge(tone ?? 'secondary', name) : nothing
}
