import { showPopup } from '#frame/popups'
import type { Id } from '#server/read'
import { cancelClaim } from './cancel.server'

interface OwnClaim {
  id: Id
  typeId: string
  status?: string
  /** Says which one it is. */
  name: string
}

export const mayCancel = (status = '') => !['Approved', 'Rejected', 'Cancelled'].includes(status)

/** Asks first, and gives true once it is cancelled. `closesLast` is for who then leaves the page. */
export const cancelOwnClaim = ({ id, typeId, status, name }: OwnClaim, { closesLast = false } = {}) =>
  showPopup('cancelClaim', {
    requestId: id,
    details: name,
    closesLast,
    isRemarkNeeded: status !== 'Draft',
    cancel: (remark: string) => cancelClaim({ ClaimID: id, ClaimTypeID: typeId }, remark),
  })
