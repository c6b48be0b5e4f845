/*
 * Decides what opens when a request of the position code transfer kind is tapped in the approvals
 * list. The details are loaded first, and their `kind` picks the popup. The exported row ties this
 * to its module and sub-module.
 */
import { textMessages } from '#base/texts'
import { outdated } from '#features/approvals/decide'
import type { RequestDetails } from '#features/approvals/details'
import type { ApprovalRecord } from '#features/approvals/record'
import { fromInbox } from '#features/career/transfers/fromInbox'
import { showPopup, tell } from '#frame/popups'
import {
  getTransferNotificationDetails,
  isTransferWaiting,
  type TransferNotification,
} from './decision.server'

/**
 * The card may still say "Pending" when the details know of a decision. The list is then told that
 * it is out of date, and the popup opens read-only.
 */
function showTransfer(record: ApprovalRecord, notification: TransferNotification) {
  if (record.approvalStatusString === 'Pending' && !isTransferWaiting(record, notification)) outdated.tell()
  return showPopup('positionCodeTransferNotification', { record, notification })
}

/** What opens for each `kind` of notification. */
const kinds: Record<string, (record: ApprovalRecord, notification: TransferNotification) => unknown> = {
  PositionTransfer: showTransfer,
  MyTransferOrder: fromInbox('MyTransferOrder'),
  TransferOrderAdmin: fromInbox('TransferOrderAdmin'),
  Recommendation: fromInbox('Recommendation'),
  Reporting: fromInbox('Reporting'),
  IntraOrgTransfer: fromInbox('IntraOrgTransfer'),
}

async function open(record: ApprovalRecord) {
  const notification = await getTransferNotificationDetails(record)
  // `kind` comes from the server, so only the table's own keys count; a plain lookup would also
  // find inherited names such as "toString".
  if (Object.hasOwn(kinds, notification.kind)) return kinds[notification.kind]!(record, notification)
  // An absent or unknown kind still opens as a transfer if there are rows to show; without rows an
  // error is told instead.
  if (notification.transferPosEmpDetails.length) return showTransfer(record, notification)
  const { messageTitle, messageSubject } = textMessages
  return tell(messageSubject.dataFetchError, messageTitle.sorry)
}

const rows: RequestDetails[] = [{ module: 'transfer', subModule: 'transferpositioncode', open }]

export default rows
