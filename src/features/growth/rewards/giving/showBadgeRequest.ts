import { sessionVars } from '#base/vars'
import type { ApprovalRecord } from '#features/approvals/record'
import { navigate } from '#frame/pages'

declare global {
  interface SessionVars {
    /** The request that the badge's page shows; with `showActions` it may be decided there. */
    allocatedBadgeDetails: ApprovalRecord & { showActions: boolean }
  }
}

export function showBadgeRequest(record: ApprovalRecord, { showActions }: { showActions: boolean }) {
  sessionVars.allocatedBadgeDetails = { ...record, showActions }
  navigate('allocatedBadgeDetailsRoute')
}
