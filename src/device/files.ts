import { sessionSignal } from '#base/scope'
import { settings } from '#base/settings'
import { textMessages } from '#base/texts'
import { t } from '#base/translate'
import { user } from '#base/user'
import { loading } from '#frame/loader'
import { alert, confirm } from '#frame/popups'
import { isOwnServer } from '#server/addresses'
import { send } from '#server/communication'
import { aborted, RequestError } from '#server/errors'
import { checkCertificate } from '#server/pinning'
import { withToken } from '#server/servers'
import { hardware, type SharedWords } from './hardware'
import { getStoragePermission } from './permissions'
import { tellRefusal } from './refusal'

const types: Record<string, string> = {
  pdf: 'application/pdf',
  png: 'image/png',
  jpg: 'image/jpeg',
  jpeg: 'image/jpeg',
  gif: 'image/gif',
  mp4: 'video/mp4',
  webm: 'video/webm',
  zip: 'application/zip',
  ppt: 'application/vnd.ms-powerpoint',
  pptx: 'application/vnd.openxmlformats-officedocument.presentationml.presentation',
  txt: 'text/plain',
  csv: 'text/csv',
  doc: 'application/msword',
  docx: 'application/vnd.openxmlformats-officedocument.wordprocessingml.document',
  xls: 'application/vnd.ms-excel',
  xlsx: 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet',
}

const typeOf = (name: string) => types[name.split('.').pop()!.toLowerCase()] ?? 'application/octet-stream'

/** A document: the file itself, or where it lies (a server's address, or one that holds the file). */
type Source = { address: string; blob?: undefined } | { blob: Blob; address?: undefined }

type Download = Source & {
  /** Its extension tells the file's type. */
  name: string
  /** The address is one of the micro-services, which want their token. */
  hasToken?: boolean
  /** Hears how much has come, from 0 to 1. The screen then shows that, and isn't covered. */
  onProgress?: (part: number) => void
  /** Ends the download, as the end of the login does. */
  signal?: AbortSignal
  /** Told in place of "File download error". */
  failureText?: string
}

/** A download that stands still for so long has failed, in ms. */
const patience = 60_000

/** Such as a web filter's or a hotel's, in place of the document. Servers write tables and letters as pages, too. */
const isPage = async (file: Blob, name: string) =>
  !/\.(xls|doc|txt|csv|html?)$/i.test(name) && /^\W*<(!doctype )?html/i.test(await file.slice(0, 500).text())

async function fetchFile({ address = '', name, hasToken, onProgress }: Download, ending: AbortSignal) {
  const stalled = new AbortController()
  const signal = anyOf(ending, stalled.signal)
  let timer = 0
  const goOn = () => {
    clearTimeout(timer)
    timer = window.setTimeout(() => stalled.abort(), patience)
  }
  const ask = async () => {
    if (hasToken || isOwnServer(address)) await checkCertificate(address)
    const headers: HeadersInit = hasToken ? { Authorization: `Bearer ${user?.mServiceJWT}` } : {}
    const response = await send(address, { headers, signal })
    if (!response.ok) throw new RequestError('', response.status)
    return response
  }
  goOn()
  try {
    const response = await (hasToken ? withToken(ask) : ask())
    const size = Number(response.headers.get('Content-Length'))
    let received = 0
    const counter = new TransformStream<Uint8Array, Uint8Array>({
      transform(bytes, next) {
        goOn()
        received += bytes.length
        if (received < size) onProgress?.(received / size)
        next.enqueue(bytes)
      },
      flush: () => onProgress?.(1),
    })
    const file = await new Response(response.body?.pipeThrough(counter)).blob()
    if (!file.size || (await isPage(file, name))) throw new RequestError('')
    return file
  } catch (error) {
    // Its AbortError would say that nobody waits any more.
    throw stalled.signal.aborted ? new RequestError('') : error
  } finally {
    clearTimeout(timer)
  }
}

/** The bytes of a document that a screen shows itself. */
export const readDocument = (address: string, signal: AbortSignal) => fetchFile({ address, name: '' }, signal)

/** Ends with the first of them. Older web views have no `AbortSignal.any`. */
function anyOf(...signals: (AbortSignal | undefined)[]) {
  const first = new AbortController()
  for (const signal of signals) {
    if (signal?.aborted) first.abort()
    signal?.addEventListener('abort', () => first.abort(), { signal: first.signal })
  }
  return first.signal
}

/** `why` says what kept the document away, where that is known. */
type Downloaded =
  { code: 1; filePath: string } | { code: 0; filePath: ''; failed: 'transfer' | 'save'; why?: string }

/** Saves a document on the phone, and tells the user nothing. `code` 1: saved, at `filePath`. */
export async function downloadFileInStorage(download: Download): Promise<Downloaded> {
  const { name, blob, signal: own } = download
  const signal = anyOf(sessionSignal(), own)
  const bytes = blob ?? (await fetchFile(download, signal).catch((error: Error) => error))
  if (signal.aborted) throw aborted()
  if (bytes instanceof Error) {
    const why = bytes instanceof RequestError ? bytes.message : ''
    return { code: 0, filePath: '', failed: 'transfer', why }
  }
  try {
    const file = new Blob([bytes], { type: typeOf(name) })
    return { code: 1, filePath: await hardware.saveFile(file, name.replace(/[\\/:*?"<>|]/g, '-')) }
  } catch {
    return { code: 0, filePath: '', failed: 'save' }
  }
}

/** Where the file lies now; nothing where that failed, which the user is told. */
async function save(download: Download) {
  const done = download.onProgress ? undefined : loading()
  const saved = await downloadFileInStorage(download).finally(done)
  if (saved.code === 1) return saved.filePath
  await tellDownloadFailed(saved.why, download.failureText)
}

/** Says so, and why where that is known. */
export const tellDownloadFailed = (why = '', title = t('File download error')) =>
  alert({ title, message: navigator.onLine ? why : t(textMessages.messageSubject.networkError) })

/** Shows a file with the phone's viewer for its kind: a saved one, one at an address, or one in hand. */
export async function openFile(file: string | Blob, name: string) {
  const isSaved = typeof file === 'string' && /^(file|content|blob):/.test(file)
  const path = isSaved
    ? file
    : await save(typeof file === 'string' ? { address: file, name } : { blob: file, name })
  if (path) await hardware.openFile(path, typeOf(name))
}

/** Goes on only where the user lets the app save files. */
export async function askForStoragePermissions(
  refusalText = 'Please provide external storage access to download file.',
) {
  if (!settings.isDeviceReady || (await getStoragePermission().finally(loading()))) return
  await tellRefusal('', refusalText)
  throw aborted()
}

/** Saves a document where the user allows it, and gives its path; nothing after a failure, which is told. */
export async function saveDocument(download: Download) {
  await askForStoragePermissions()
  return save(download)
}

/** The same, and offers to open it. */
export async function saveAndOpen(download: Download) {
  const { name } = download
  const path = await saveDocument(download)
  if (!path) return
  const offer = {
    title: t('File downloaded successfully'),
    message: name,
    cancelText: t('Close'),
    btnText: t('Open'),
  }
  if (await confirm(offer)) await openFile(path, name)
  return path
}

/** Offers a saved file to other apps; a browser that can't do that downloads it. */
export const shareFile = (path: string, name: string, words?: SharedWords) =>
  hardware.shareFile(path, name, words)

export const deleteFromPhone = (path: string) => hardware.deleteFile(path)
