import { html, type TemplateResult } from 'lit'
import { openFile } from '../device/files'
import { loading } from '../frame/loader'
import { t } from '../frame/translate'
import { apisController } from '../server/addresses'

/** The name of the file at the end of an address. */
const nameOf = (address: string) =>
  decodeURIComponent(
    address
      .replace(/[?#].*/s, '')
      .split('/')
      .pop()!,
  )

/** A document that the servers keep, by its address or its name, to look at. */
export const documentButton = (document: string, label = nameOf(document)): TemplateResult => {
  const address = document.includes('/')
    ? document
    : apisController.base('_attachment_download') + encodeURIComponent(document)
  return html`
    <button
      class="box w-100 border-0 text-start"
      type="button"
      aria-label=${`${t('View')} ${label}`}
      @click=${() => openFile(address, nameOf(document)).finally(loading())}
    >
      <i class="bi bi-file-earmark-text"></i>
      <span class="flex-fill text-truncate">${label}</span>
      <b class="text-primary">${t('View')}</b>
    </button>`
}
