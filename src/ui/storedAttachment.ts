import { html, type TemplateResult } from 'lit'
import { getCompanyCode } from '#base/identity'
import { textMessages } from '#base/texts'
import { t } from '#base/translate'
import { user } from '#base/user'
import { saveAndOpen } from '#device/files'
import { tell } from '#frame/popups'
import { apisController } from '#server/addresses'
import { coreReply, text } from '#server/read'
import { type Asked, coreService, quiet } from '#server/servers'
import { icon } from './icon'

/** Where the servers look for a file that came with a form. */
interface AttachmentQuestion {
  /** The folder, as "LeaveManagementSystem\tempfiles". */
  DocumentOf: string
  /** What else the module needs to know of the form. */
  [field: string]: unknown
}

const { messageTitle, messageSubject } = textMessages

/** Tells that the servers have no such document. */
export const noDocument = () => tell(messageSubject.noDataForMonth, messageTitle.sorry)

const findAttachment = (FileName: string, question: AttachmentQuestion, asked: Asked) =>
  coreService.post(
    'downloadAttachment',
    {
      Module: 'Utility',
      Method: 'SetFilePath',
      FileName,
      UploadDocumentType1: 'Document',
      DocumentType1: 'Subscription',
      Mode: 'Download',
      Token: user?.authToken ?? '',
      TokenValue: getCompanyCode(),
      ...question,
    },
    coreReply({ Table1: text }),
    asked,
  )

const addressIn = (Table1: string) =>
  storedAt(Table1.replace('../../', '').replace(', 1', '').replace(', 0', ''))

/** Saves the file that came with a form, offers to open it unless `save` is another, and gives its path. */
export async function downloadAttachment(
  FileName: string,
  question: AttachmentQuestion,
  whenMissing: (isRefused: boolean) => unknown = noDocument,
  save: typeof saveAndOpen = saveAndOpen,
) {
  const { Code, Table1 } = await findAttachment(FileName, question, { anyCode: true })
  if (Code !== 1 || !Table1) return void whenMissing(Code !== 1)
  return save({ address: addressIn(Table1), name: FileName })
}

/** For the row of a picture that came with a form: the picture itself, or a clip where it can't be shown. */
export async function storedPicture(FileName: string, question: AttachmentQuestion): Promise<TemplateResult> {
  try {
    const image = new Image()
    image.src = addressIn((await findAttachment(FileName, question, quiet)).Table1)
    await image.decode()
    return html`<img src=${image.src} alt="" />`
  } catch {
    return icon('paperclip')
  }
}

/** The address of a file that lies there under the name that somebody gave it. */
export const storedAt = (path: string) =>
  apisController.base('_attachment_download') +
  path.replace(/%(?![\da-f]{2})/gi, '%25').replaceAll('#', '%23')

/** How a button is called that shows a file's name and downloads it: who speaks to the phone says what they see. */
export const downloadOf = (name: string) => `${name}, ${t('Download')}`

/** The file's name, which downloads it. */
export const attachmentLink = (name: string, question: AttachmentQuestion): TemplateResult => html`
  <button
    class="btn btn-link w-100 justify-content-start text-start"
    type="button"
    aria-label=${downloadOf(name)}
    @click=${() => downloadAttachment(name, question)}
  >
    <i class="bi bi-paperclip"></i><span class="text-truncate">${name}</span>
  </button>`
