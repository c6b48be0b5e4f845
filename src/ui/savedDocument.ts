import { settings } from '#base/settings'
import { textMessages } from '#base/texts'
import { session, sessionVars } from '#base/vars'
import { openInApp } from '#device/browser'
import {
  askForStoragePermissions,
  deleteFromPhone,
  downloadFileInStorage,
  openFile,
  shareFile,
  tellDownloadFailed,
} from '#device/files'
import type { SharedWords } from '#device/hardware'
import { getDeviceInformation } from '#device/information'
import { loading } from '#frame/loader'
import { alert, tell } from '#frame/popups'
import { type AnyView, html, nothing, type TemplateResult, t } from '#frame/view'

declare global {
  interface SessionVars {
    /** Where the documents lie that were saved during this login, by their files' names. */
    savedDocuments: Record<string, string | undefined>
  }
}

/** A document that a server makes when it is asked for. */
export interface ServerDocument {
  /** Of the file; no two documents have the same. */
  name: string
  /** Asks for it. Gives nothing where there is none. */
  address: () => Promise<string | undefined>
  /** Says that there is none. */
  missingText: string
  /** Says that it was saved. */
  savedText: string
  /** Asks for access to the phone's storage, in other words than the usual ones. */
  accessText?: string
}

interface Card extends ServerDocument {
  title: string
  detail: string
  /** Says that it was deleted. */
  deletedText: string
  onDelete?: () => unknown
  /** Offers to share it, with these words. */
  share?: SharedWords
  /** Shows the buttons for the saved file, switched off, while there is none. */
  keepsButtons?: boolean
}

const { sorry, failureTitle } = textMessages.messageTitle

function remember(name: string, path: string | undefined) {
  sessionVars.savedDocuments = { ...sessionVars.savedDocuments, [name]: path }
}

const cannotSave = async () =>
  settings.isDeviceReady &&
  session.device.iOS &&
  Number.parseInt((await getDeviceInformation()).version, 10) < 13

/** Saves the document, says so and opens it. */
export async function downloadServerDocument(host: AnyView, document: ServerDocument) {
  const { name, missingText, savedText, accessText } = document
  await askForStoragePermissions(accessText)
  const address = await document.address()
  if (!address) return alert({ title: t(sorry), message: missingText })
  if (await cannotSave()) return openInApp(address)

  const saved = await downloadFileInStorage({ address, name }).finally(loading())
  if (saved.code !== 1)
    return saved.failed === 'save'
      ? tell('Got File system Error, Please try again.', failureTitle)
      : tellDownloadFailed(saved.why)
  remember(name, saved.filePath)
  host.requestUpdate()
  // A browser doesn't tell where it puts a file.
  const place = settings.isDeviceReady ? saved.filePath : name
  const message = `${t('File downloaded successfully')} ${place}`
  if (await alert({ title: savedText, message, btnText: t('Open') })) await openFile(saved.filePath, name)
}

/** A document's card: first to download it, then to view, share and delete the file. */
export function savedDocument(host: AnyView, card: Card): TemplateResult {
  const { name, title, detail, share } = card
  const path = sessionVars.savedDocuments?.[name] ?? ''
  const remove = async () => {
    card.onDelete?.()
    await deleteFromPhone(path)
    remember(name, undefined)
    host.requestUpdate()
    await alert({ title: card.deletedText, message: t('File deleted successfully') })
  }
  const button = (label: string, onClick: () => unknown) =>
    html`<button class="btn btn-light flex-fill px-2" ?disabled=${!path} @click=${onClick}>${label}</button>`
  return html`
    <section class="card" aria-label=${title}>
      <div class="item">
        <span class="icon"><i class="bi bi-file-earmark-pdf"></i></span>
        <span><b>${title}</b><small>${detail}</small></span>
        <button class="btn btn-link px-0" ?disabled=${!!path} @click=${() => downloadServerDocument(host, card)}>
          ${t('Download')}
        </button>
      </div>
      ${
        path || card.keepsButtons
          ? html`<div class="d-flex gap-2 px-3 pb-3">
              ${button(t('View'), () => openFile(path, name))}
              ${share ? button(t('Share', 'send'), () => shareFile(path, name, share)) : nothing}
              ${button(t('Delete'), remove)}
            </div>`
          : nothing
      }
    </section>`
}
