import { html, type TemplateResult } from 'lit'
import { settings } from '#base/settings'
import { t } from '#base/translate'
import { openFile } from '#device/files'
import { showSecondPopup } from '#frame/popups'
import { apisController } from '#server/addresses'

declare global {
  interface Settings {
    /** Shows PDFs within the app. */
    isInAppPdfEnabled: boolean
  }
}

/** The name of the file at the end of an address. */
export function fileNameIn(address: string) {
  const name = address
    .replace(/[?#].*/s, '')
    .split('/')
    .pop()!
  try {
    return decodeURIComponent(name)
  } catch {
    return name
  }
}

/** Shows a document: a PDF within the app where the company wants that, anything else with the phone's own viewer. */
export async function viewDocument(address: string, name = fileNameIn(address)) {
  if (settings.isInAppPdfEnabled && /\.pdf$/i.test(name))
    await showSecondPopup('inAppPdfView', { url: address, title: name })
  else await openFile(address, name)
}

/** A document that the servers keep, by its address or its name, to look at. */
export const documentButton = (document: string, label?: string): TemplateResult => {
  const isAddress = document.includes('/')
  const address = isAddress
    ? document
    : apisController.base('_attachment_download') + encodeURIComponent(document)
  return html`
    <button class="box w-100 border-0 text-start" type="button" @click=${() => viewDocument(address)}>
      <i class="bi bi-file-earmark-text"></i>
      <span class="flex-fill text-truncate">${label ?? (isAddress ? fileNameIn(document) : document)}</span>
      <b class="flex-shrink-0 text-primary">${t('View')}</b>
    </button>`
}
