import { html, nothing, t } from '#frame/view'
import { section } from '#ui/section'
import { approverChain } from '../core/approverChain'
import type { ClaimApprover } from '../core/approvers.server'

/** The approvers' card; nothing while they aren't known, and after a failure. */
export function approvalHierarchy(approvers: ClaimApprover[] | undefined, title = t('Approval Hierarchy')) {
  if (!approvers) return nothing
  return approvers.length
    ? approverChain(approvers, title)
    : section(
        { title },
        html`<p class="box mb-0"><i class="bi bi-check-circle"></i>${t('(Auto Approval)')}</p>`,
      )
}
