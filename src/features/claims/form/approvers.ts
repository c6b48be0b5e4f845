/*
 * Asks who is to approve the claim in hand, and draws the answer with a line below it where the
 * fetch failed.
 */
import { html, t } from '#frame/view'
import { type Fetched, failedLine } from '#ui/states'
import { approverChain } from '../core/approverChain'
import { type ClaimApprover, getClaimsApproverList } from '../core/approvers.server'
import type { ClaimInHand } from '../core/claimInHand'
import type { FormVariant } from './variants'

/**
 * Spreading `undefined` or `false` adds nothing, so `Year` goes along only for variants with
 * `sendsYear`.
 */
export const approversOf = (claim: ClaimInHand, { approvers }: FormVariant, subTypeId?: string) =>
  getClaimsApproverList({ ...claim.named(subTypeId), ...(approvers?.sendsYear && { Year: claim.year }) })

export const approverCard = (chain: Fetched<ClaimApprover[]>, { approvers }: FormVariant) =>
  html`${approverChain(chain.value, approvers && t(approvers.title))}
  ${failedLine(chain, t('The approvers did not load'))}`
