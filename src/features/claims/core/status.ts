import { known, map } from '#server/read'

/** The same under the servers' other names. */
const otherNames: Record<string, string | undefined> = {
  'Returned To Employee': 'Returned',
  Canceled: 'Cancelled',
}

/** Where a claim stands. */
export const claimStatus = map(
  known('Draft', 'Pending', 'Returned', 'Approved', 'Rejected', 'Cancelled', ...Object.keys(otherNames)),
  status => otherNames[status] ?? status,
)
