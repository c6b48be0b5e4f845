/*
 * Reads a transaction's details, opens the popup that belongs to its step and gives back that
 * popup's result. Where the details hold no employees, the user is told that the data could not be
 * fetched and `aborted()` is thrown, so the caller does not go on as if something had been shown.
 */
import { textMessages } from '#base/texts'
import { showPopup, tell } from '#frame/popups'
import { aborted } from '#server/errors'
import {
  getTransactionDetails,
  type TransferOrderStep,
  type TransferOrderTransaction,
} from './transactions.server'

/**
 * The type makes the compiler demand a known popup for each step.
 */
const popups = {
  MyTransferOrder: 'myTransferOrderAdminPopup',
  TransferOrderAdmin: 'transferOrderAdminPopup',
  Recommendation: 'recommendationPopup',
  Reporting: 'reportingEmpPopup',
  IntraOrgTransfer: 'intraOrgTransferPopup',
  IntraOrgInitiated: 'intraOrginitiatedTranPopup',
} as const satisfies Record<TransferOrderStep, keyof Popups>

/** Reads a transaction and shows it in place of the popup on show; gives the status that was submitted there. */
export async function openTransaction(
  step: TransferOrderStep,
  transaction: TransferOrderTransaction,
  signal?: AbortSignal,
) {
  const details = await getTransactionDetails(step, transaction, signal)
  if (details.transferPosEmpDetails.length) return showPopup(popups[step], { step, transaction, details })
  const { messageTitle, messageSubject } = textMessages
  await tell(messageSubject.dataFetchError, messageTitle.sorry)
  throw aborted()
}
