/*
 * Holds what an applicant can do with a listed request, under keys by which the list picks its
 * buttons. An action takes the transaction's id and resolves to whether the list should be read
 * again, so a download gives false.
 */
import { textMessages } from '#base/texts'
import { fetchFailed } from '#features/bank/pensioner/pensionerService'
import { confirm, showPopup, tell } from '#frame/popups'
import { toastAlert } from '#frame/toast'
import { t } from '#frame/view'
import type { Id } from '#server/read'
import { childOf } from '../rules'
import { getDependantData } from '../scholarship.server'
import { downloadApplication } from './documents'
import { askForTransaction, deleteTransaction, withdrawTransaction } from './requests.server'

interface Action {
  label: string
  /** Gives true where the request may have changed. */
  run: (transactionId: Id) => Promise<boolean>
}

/**
 * Builds an action that asks first. A refusal gives false without sending; if `send` throws, the
 * promise rejects and no toast is shown.
 */
const confirmed = (
  label: string,
  question: string,
  send: (transactionId: Id) => Promise<string>,
): Action => ({
  label,
  async run(transactionId) {
    if (!(await confirm({ title: t(question), btnText: t(label), isDanger: true }))) return false
    toastAlert(t((await send(transactionId)) || 'Done'))
    return true
  },
})

async function edit(tranId: Id) {
  const [{ data, message }, dependants] = await Promise.all([askForTransaction(tranId), getDependantData({})])
  // Without data there is no child to look for, and the message below tells the two cases apart.
  const dependant = data && childOf(dependants, data.detail.relationshipId, tranId)
  if (dependant) await showPopup('editRequestScholarship', { tranId, detail: data.detail, dependant })
  else
    await tell(
      data ? 'The child of this request is not among your dependants.' : message || fetchFailed,
      'Failed',
    )
  // True even if the popup was closed unchanged, since what happened in it isn't known here.
  return !!dependant
}

/** What an applicant does with a request of the list. */
export const requestActions = {
  edit: { label: 'Edit', run: edit },
  download: { label: 'Download application', run: id => downloadApplication(id).then(() => false) },
  delete: confirmed('Delete', textMessages.messages.deleteRequest, deleteTransaction),
  withdraw: confirmed('Withdraw', textMessages.messages.withdrawRequest, withdrawTransaction),
} satisfies Record<string, Action>
