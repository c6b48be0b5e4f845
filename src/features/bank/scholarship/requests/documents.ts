/*
 * Saves, opens and lists the documents of a scholarship request. Saving fetches the file from the
 * server by ids, while viewing needs the stored address. In a row, an action given as false gets
 * no button, so callers can write a condition in front of the handler.
 */
import { openOutside } from '#device/browser'
import { saveServerFile } from '#features/bank/serverFile'
import { tellError } from '#frame/popups'
import { html, type TemplateResult, t } from '#frame/view'
import type { Id } from '#server/read'
import { getApplicationForm, getDocumentFile } from './requests.server'

export const downloadApplication = (transactionId: Id) =>
  saveServerFile(() => getApplicationForm(transactionId), `Scholarship ${transactionId}`)

export const downloadDocument = (transactionId: Id, documentId: Id, name: string) =>
  saveServerFile(() => getDocumentFile(transactionId, documentId), name)

export function viewDocument(address: string) {
  // '/files/a.pdf' is opened, as is a full http or https address in upper or lower case; 'a.pdf'
  // gets the error.
  if (/^(https?:\/)?\//i.test(address)) openOutside(address)
  else tellError('This document cannot be opened.')
}

/** A document's name, and what can be done with it, by the buttons' labels. */
export const documentRow = (
  name: string,
  detail: string | TemplateResult,
  actions: Record<string, (() => unknown) | false>,
) => html`
  <div class="box d-block py-2" role="group" aria-label=${name}>
    <b class="mt-1">${name}</b>
    <small class="text-break">${detail}</small>
    <div class="d-flex flex-wrap">
      ${Object.entries(actions).map(([label, act]) =>
        act
          ? html`<button class="btn btn-link me-4" type="button" @click=${() => act()}>${t(label)}</button>`
          : '',
      )}
    </div>
  </div>`
