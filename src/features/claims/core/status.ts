import { known, map } from '#server/read'

/** Where a claim stands. The servers have two names for one that was sent back. */
export const claimStatus = map(
  known('Draft', 'Pending', 'Returned', 'Returned To Employee', 'Approved', 'Rejected', 'Cancelled'),
  status => (status === 'Returned To Employee' ? 'Returned' : status),
)
