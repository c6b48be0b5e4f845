import type { RequestDetails } from '#features/approvals/details'
import { openSeparation } from './flow'

const rows: RequestDetails[] = [
  { module: 'esep', open: card => openSeparation({ kind: 'review', card }, 'eResignationForm') },
  { module: 'er', open: card => openSeparation({ kind: 'review', card }, 'eSepRevokeApproval') },
]

export default rows
