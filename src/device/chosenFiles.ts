import { every } from '#base/scope'
import { settings } from '#base/settings'
import { textMessages } from '#base/texts'
import { t } from '#base/translate'
import { loading } from '#frame/loader'
import { alert, confirm } from '#frame/popups'
import { aborted } from '#server/errors'
import { hardware, type PhotoChoice, type PhotoSize } from './hardware'

const { messages, messageTitle } = textMessages

const kilobyte = 1024
const megabyte = 1024 * kilobyte

/** What a form takes. The chooser, the check and the words of a refusal follow from it. */
export interface FileRule {
  /** How the files' names may end, such as "pdf"; any file unless given. "jpg" stands for "jpeg", too. */
  endings?: readonly string[]
  /** What the chooser offers, where the endings don't say it. */
  accept?: string
  /** The most bytes that a file may have: 5 MB unless given. A picture is made to fit before it is judged. */
  most?: number
  /** How a picture is drawn: within 1600 pixels unless given. */
  photo?: PhotoSize
  /** Says that a file of this name has the wrong type, where the form has its own words. */
  typeText?: (name: string) => string
  /** Of the alert that tells a refusal. */
  title?: string
}

/** The largest size that rounds to so many MB, in two decimals. */
export const roughly = (megabytes: number) => Math.floor((megabytes + 0.005) * megabyte)

export const largestVideo = 100 * megabyte

export const photos = ['jpg', 'png']
/** What every browser shows. */
export const pictures = [...photos, 'gif', 'webp', 'svg']
export const photosAndPdfs = [...photos, 'pdf']
export const photosAndDocuments = [...photosAndPdfs, 'doc', 'docx', 'xls', 'xlsx']

export const endingOf = (name: string) => name.split('.').pop()!.toLowerCase().replace('jpeg', 'jpg')

/** A picture may have any name: it is sent under one that the form takes. */
const acceptOf = ({ endings = [], accept }: FileRule) =>
  accept ??
  [
    ...(endings.includes('jpg') ? ['image/*'] : []),
    ...endings.filter(ending => !pictures.includes(ending)).map(ending => `.${ending}`),
  ].join()

const sizeText = (bytes: number) =>
  bytes < megabyte ? `${Math.floor(bytes / kilobyte)} KB` : `${Math.floor(bytes / megabyte)} MB`

/** Says what would do. */
export function offerOf({ endings, most = roughly(5) }: FileRule) {
  const types = endings?.join(', ').toUpperCase()
  if (most === Infinity) return t('Please choose another file.')
  const size = sizeText(most)
  return types
    ? t('Please choose a file of up to {size} of these types: {types}.', { size, types })
    : t('Please choose a file of up to {size}.', { size })
}

const refusal = (fault: string, rule: FileRule) => `${t(fault)} ${offerOf(rule)}`

/** What is wrong with a file that is to be uploaded, in the user's words. */
export function validateFile({ name, size }: Pick<File, 'name' | 'size'>, rule: FileRule) {
  const { endings, most = roughly(5), typeText } = rule
  if (!size) return refusal('This file is empty.', rule)
  if (size > most) return refusal(messages.file_size_mb, rule)
  if (endings && !(name.includes('.') && endings.includes(endingOf(name))))
    return typeText?.(name) ?? refusal(messages.img_pdf_file_type, rule)
}

const beginnings: Record<string, RegExp> = {
  jpg: /^\xff\xd8\xff/,
  png: /^.PNG/,
  gif: /^GIF8/,
  webp: /^RIFF.{4}WEBP/s,
  heic: /^.{4}ftyp(hei|hev|mif|msf|avi)/s,
  // Scanners write a few lines before it; an archive may begin with a PDF.
  pdf: /^(?!PK).{0,1000}%PDF-/s,
}

/** By what it holds: phones and messengers name files as they like. */
async function kindOf(file: File) {
  const start = new TextDecoder('latin1').decode(await file.slice(0, 1024).arrayBuffer())
  const known = Object.keys(beginnings).find(kind => beginnings[kind]!.test(start))
  return known ?? (/^image\/(?!svg)/.test(file.type) ? 'picture' : '')
}

/** What the file has become. Its name ends as what it holds. */
function holding({ name, lastModified }: File, content: Blob, kind: 'pdf' | 'png' | 'jpg') {
  const isNamed = endingOf(name) === kind
  const type = { pdf: 'application/pdf', png: 'image/png', jpg: 'image/jpeg' }[kind]
  return new File([content], isNamed ? name : `${name.replace(/\.[a-z]\w*$/i, '')}.${kind}`, {
    type,
    lastModified,
  })
}

const unreadable = "This picture can't be read."

/** Android's web view can't draw HEIC; the phone's album hands the same photo over as a JPEG. */
async function fromAlbum() {
  const offer = {
    title: t(unreadable),
    message: t('Please choose it again from the album. The phone can convert it there.'),
    btnText: t('Choose from the album'),
  }
  return (await confirm(offer)) ? arrived(hardware.choosePhoto({})) : undefined
}

/** The file as it is to be sent, or what is wrong with it. */
async function fit(file: File, rule: FileRule): Promise<File | string> {
  const { endings, photo } = rule
  const takes = (ending: string) => !endings || endings.includes(ending)
  const kind = file.size ? await kindOf(file) : ''
  let fitted = file
  if (kind === 'pdf') fitted = holding(file, file, kind)
  else if (kind && takes('jpg')) {
    const { fitPicture, isAnimated } = await import('./fitPhoto')
    if (!takes(kind) || !(await isAnimated(file, kind))) {
      const picture = await fitPicture(file, kind, photo).catch(() => undefined)
      if (picture) fitted = holding(file, picture, picture.type === 'image/png' ? 'png' : 'jpg')
      else if (endings) {
        const converted = kind === 'heic' && settings.isDeviceReady && (await fromAlbum())
        return converted ? fit(converted, rule) : refusal(unreadable, rule)
      }
    }
  }
  return validateFile(fitted, rule) ?? (fitted.size > mostHeld ? fitted : held(fitted))
}

/** By the time that a file is sent it may be gone from the phone. Only a long video is too much to hold. */
const mostHeld = 25 * megabyte

const held = async (file: File) => {
  const { name, type, lastModified } = file
  return new File([await file.arrayBuffer()], name, { type, lastModified })
}

/** Whether a chosen file can still be read. */
export const isThere = (file: File) =>
  file
    .slice(0, 1)
    .arrayBuffer()
    .then(
      () => true,
      () => false,
    )

/**
 * A file may come long after its chooser has closed, such as from a cloud. Until then nothing is sent without it: a
 * message stands over the form, and lets the user give it up.
 */
function arrived<T>(choosing: Promise<T>) {
  const arrival = new AbortController()
  const givenUp = new Promise<undefined>(resolve => {
    const stop = every(700, () => {
      // The chooser is still open.
      if (!document.hasFocus()) return
      stop()
      const words = { title: t('Waiting for the file…'), btnText: t('Cancel') }
      alert(words, { signal: arrival.signal, isRaised: true }).then(() => resolve(undefined))
    })
    arrival.signal.addEventListener('abort', stop)
  })
  return Promise.race([choosing, givenUp]).finally(() => arrival.abort())
}

/** Gives the files as they are to be sent. What can't be taken is told, and ends the action. */
async function fitAll(chosen: File[], rule: FileRule) {
  const fitted: File[] = []
  if (!chosen.length) return fitted
  const done = loading()
  try {
    // One after the other: phones have little room for large pictures.
    for (const file of chosen) {
      const one = await fit(file, rule).catch(() => t("This file can't be read. Please choose another one."))
      if (typeof one === 'string') throw refused(chosen.length > 1 ? `${file.name}\n${one}` : one, rule.title)
      fitted.push(one)
    }
  } finally {
    done()
  }
  return fitted
}

function refused(message: string, title: string = messageTitle.ohSnapTitle) {
  alert({ title: t(title), message })
  return aborted()
}

interface Several extends FileRule {
  multiple?: boolean
  /** What speaks against so many files. */
  check?: (files: File[]) => string | false | undefined
}

/** Lets the user choose files; none where they chose none. What can't be taken is told, and ends the action. */
export async function chooseFiles({ multiple = true, check, ...rule }: Several = {}) {
  const chosen = (await arrived(hardware.chooseFiles({ accept: acceptOf(rule), multiple }))) ?? []
  const fault = check?.(chosen)
  if (fault) throw refused(fault, rule.title)
  return fitAll(chosen, rule)
}

export const chooseFile = async (rule: FileRule = {}) =>
  (await chooseFiles({ ...rule, multiple: false })).at(0)

/** A picture of the album, made to fit as a new one is. */
export async function choosePhoto(photo: PhotoChoice) {
  const chosen = await arrived(hardware.choosePhoto(photo))
  return chosen && (await fitAll([chosen], { endings: photos, photo })).at(0)
}
