/*
 * Uploads the files that a user adds to a transfer and opens those that are stored. An upload
 * gives back the name and the stored address, and this pair is what the request carries and what a
 * download starts from. Names are shortened for display alone; the full name stays in the record.
 */
import { textMessages } from '#base/texts'
import { saveAndOpen } from '#device/files'
import { tell } from '#frame/popups'
import { type AnyView, html, type TemplateResult, t } from '#frame/view'
import { needNetwork } from '#server/errors'
import { uploadImgPdfFile } from '#server/storedFiles'
import { Attachments } from '#ui/attachments'
import { downloadOf } from '#ui/storedAttachment'

export interface TransferFile {
  fileName: string
  blobPath: string
}

/** A long name keeps its beginning, its last three characters and its extension. */
export function shortName(fileName: string) {
  // The last dot decides, so "quarterly-transfer-order-final-v12.pdf" has a base of 34 characters
  // and becomes "quarterly-transfer-o...v12.pdf". A base of up to 20 characters stays whole, and a
  // name without a dot has no extension.
  const dot = fileName.lastIndexOf('.')
  const [base, extension] = dot < 0 ? [fileName, ''] : [fileName.slice(0, dot), fileName.slice(dot)]
  return (base.length > 20 ? `${base.slice(0, 20)}...${base.slice(-3)}` : base) + extension
}

async function downloadAttachment({ fileName, blobPath }: TransferFile) {
  const { messageTitle, messageSubject } = textMessages
  await needNetwork()
  // A record can lack its address; the user is then told so, and nothing is opened.
  if (!blobPath) return tell(messageSubject.dataFetchError, messageTitle.sorry)
  return saveAndOpen({ address: blobPath, name: fileName.trim() })
}

async function upload(file: File): Promise<TransferFile> {
  const { address } = await uploadImgPdfFile(file, { folder: 'TransferManagement/tempfiles' })
  return { fileName: file.name, blobPath: address }
}

/** The files that somebody adds to a transfer. */
export const transferFiles = (host: AnyView) =>
  new Attachments(host, upload, {
    limit: 5,
    // Affects the label only: downloadAttachment still saves under the full name.
    nameOf: ({ fileName }) => shortName(fileName),
    open: downloadAttachment,
  })

/** A file that came with a transfer. */
export const fileLink = (file: TransferFile): TemplateResult => html`
  <button
    class="btn btn-link w-100 justify-content-start"
    type="button"
    title=${t('Download applicable attachment')}
    aria-label=${downloadOf(file.fileName.trim())}
    @click=${() => downloadAttachment(file)}
  >
    <i class="bi bi-download"></i><span class="text-truncate">${shortName(file.fileName.trim()) || t('Attachment')}</span>
  </button>`
