import { alert, confirm } from '#frame/popups'
import { textMessages } from '#frame/texts'
import { t } from '#frame/translate'
import { aborted } from '#server/errors'
import { settings } from '#session/settings'
import { type FileChoice, hardware } from './hardware'
import { getStoragePermission } from './permissions'

const { messages } = textMessages

/** Lets the user choose a file; nothing where the user chose none. */
export const chooseFile = (choice: FileChoice = {}) => hardware.chooseFile(choice)

/** What is wrong with a file that is to be uploaded, in the user's words. */
function validateFile(file: File, kinds: RegExp) {
  const size = Math.round((file.size / 1024 / 1024) * 100) / 100
  if (size > 5) return t(messages.file_size_mb)
  if (!kinds.test(file.name)) return t(messages.img_pdf_file_type)
}

export const validateImgPdfFile = (file: File) => validateFile(file, /\.(jpe?g|png|pdf)$/i)

export const validateImgPdfXLSFile = (file: File) => validateFile(file, /\.(jpe?g|png|pdf|docx?|xlsx?)$/i)

const types: Record<string, string> = {
  pdf: 'application/pdf',
  png: 'image/png',
  jpg: 'image/jpeg',
  jpeg: 'image/jpeg',
  txt: 'text/plain',
  csv: 'text/csv',
  doc: 'application/msword',
  docx: 'application/vnd.openxmlformats-officedocument.wordprocessingml.document',
  xls: 'application/vnd.ms-excel',
  xlsx: 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet',
}

const typeOf = (name: string) => types[name.split('.').pop()!.toLowerCase()] ?? 'application/octet-stream'

/** A document: the file itself, or where it lies (a server's address, or one that holds the file). */
export type Source = { address: string; blob?: undefined } | { blob: Blob; address?: undefined }

async function fetchFile(address: string, name: string) {
  const response = await fetch(address)
  if (!response.ok) throw new Error(`The file could not be fetched: ${response.status}`)
  return new Blob([await response.blob()], { type: typeOf(name) })
}

/** Saves a document on the phone. `code` 1: saved, at `filePath`. */
export async function downloadFileInStorage({
  name,
  address,
  blob,
}: Source & { name: string }): Promise<{ code: 0 | 1; filePath: string }> {
  try {
    const file = blob ?? (await fetchFile(address!, name))
    return { code: 1, filePath: await hardware.saveFile(file, name.replace(/[\\/:*?"<>|]/g, '-')) }
  } catch {
    return { code: 0, filePath: '' }
  }
}

/** Shows a file with the phone's viewer for its kind. */
export async function openFile(file: string | Blob, name: string) {
  const isSaved = typeof file === 'string' && /^(file|content|blob):/.test(file)
  if (isSaved) return hardware.openFile(file, typeOf(name))
  const source = typeof file === 'string' ? { address: file } : { blob: file }
  const { code, filePath } = await downloadFileInStorage({ ...source, name })
  if (code === 1) await hardware.openFile(filePath, typeOf(name))
  else await alert({ title: t('File download error'), message: '' })
}

/** Goes on only where the user lets the app save files. */
export async function askForStoragePermissions() {
  if (!settings.isDeviceReady || (await getStoragePermission())) return
  await alert({ title: t('Please provide external storage access to download file.'), message: '' })
  throw aborted()
}

/** Saves a document where the user allows it, and offers to open it. */
export async function saveAndOpen(document: Source & { name: string }) {
  await askForStoragePermissions()
  const { code, filePath } = await downloadFileInStorage(document)
  if (code !== 1) return void alert({ title: t('File download error'), message: '' })
  const answer = await confirm({
    title: t('File downloaded successfully'),
    message: document.name,
    btnText: t('Open'),
  })
  if (answer) await hardware.openFile(filePath, typeOf(document.name))
}
