import { sessionVars } from '#base/vars'
import { saveServerFile } from '#features/bank/serverFile'
import { html, nothing, t } from '#frame/view'
import { isKnownPolicy, policyCodes } from '../policyCodes'
import type { TransactionId } from '../replies'
import { getPolicyForm, getPolicyReceipt } from './transactions.server'

const saveButton = (label: string, save: () => unknown) => html`
  <button class="btn btn-light flex-fill px-3" @click=${save}><i class="bi bi-download"></i>${t(label)}</button>`

/** Saves the form of the transaction's own policy; of the chosen one where it names none. */
export function formButton(id: TransactionId, ownCode: string) {
  const code = ownCode || (sessionVars.ambraCare?.policycode ?? '')
  if (!isKnownPolicy(code)) return nothing
  const read = () => getPolicyForm(policyCodes[code].formKey, id)
  return saveButton('Save form', () => saveServerFile(read, `Policy form ${id}`))
}

export const receiptButton = (id: TransactionId) =>
  saveButton('Save receipt', () => saveServerFile(() => getPolicyReceipt(id), `Policy receipt ${id}`))
