/*
 * Opens approval cards for a separation or its revoke in the review, each on its own page.
 */
import type { RequestDetails } from '#features/approvals/details'
import { reviewSeparation } from './flow'

const rows: RequestDetails[] = [
  { module: 'esep', open: card => reviewSeparation(card, 'eResignationForm') },
  { module: 'er', open: card => reviewSeparation(card, 'eSepRevokeApproval') },
]

export default rows
