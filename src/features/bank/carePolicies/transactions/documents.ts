import { sessionVars } from '#base/vars'
import { saveServerFile } from '#features/bank/serverFile'
import { html, nothing, t } from '#frame/view'
import type { Id } from '#server/read'
import { isKnownPolicy, policyCodes } from '../policyCodes'
import { getPolicyForm, getPolicyReceipt, type TransactionRow } from './transactions.server'

const saveButton = (label: string, save: () => unknown) => html`
  <button class="btn btn-light flex-fill px-3" @click=${save}><i class="bi bi-download"></i>${t(label)}</button>`

/** Saves the form of the transaction's own policy; of the chosen one where it names none. */
export function formButton(id: Id, ownCode: string) {
  const code = ownCode || (sessionVars.ambraCare?.policycode ?? '')
  if (!isKnownPolicy(code)) return nothing
  const read = () => getPolicyForm(policyCodes[code].formKey, id)
  return saveButton('Save form', () => saveServerFile(read, `Policy form ${id}`))
}

export const receiptButton = (id: Id) =>
  saveButton('Save receipt', () => saveServerFile(() => getPolicyReceipt(id), `Policy receipt ${id}`))

/** For a draft nothing has been paid, nor for what was rejected. */
export const isPaid = ({ transactionStatus }: Pick<TransactionRow, 'transactionStatus'>) =>
  transactionStatus !== 'draft' && transactionStatus !== 'rejected'
