import { t } from '#base/translate'
import { approverChain } from '../core/approverChain'
import { type ClaimApprover, getClaimsApproverList } from '../core/approvers.server'
import type { ClaimInHand } from '../core/claimInHand'
import type { FormVariant } from './variants'

export const approversOf = (claim: ClaimInHand, { approvers }: FormVariant, subTypeId?: string) =>
  getClaimsApproverList({ ...claim.named(subTypeId), ...(approvers?.sendsYear && { Year: claim.year }) })

export const approverCard = (chain: ClaimApprover[] | undefined, { approvers }: FormVariant) =>
  approverChain(chain, approvers && t(approvers.title))
