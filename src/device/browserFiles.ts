import { sessionSignal } from '#base/scope'
import type { FileChoice, Hardware, PhotoChoice, SharedWords } from './hardware'

function chooseFiles({ accept = '', capture, multiple = false }: FileChoice) {
  const input = Object.assign(document.createElement('input'), { type: 'file', accept, multiple })
  if (capture) input.setAttribute('capture', capture)
  return new Promise<File[]>(resolve => {
    input.onchange = () => resolve([...(input.files ?? [])])
    input.oncancel = () => resolve([])
    input.click()
  })
}

/** The picture as a phone's camera would give it: a JPEG, no larger than asked for. */
export async function fitPhoto(
  file: File,
  { width = Infinity, height = Infinity, quality = 80 }: PhotoChoice,
) {
  const picture = await createImageBitmap(file)
  const scale = Math.min(1, width / picture.width, height / picture.height)
  const canvas = new OffscreenCanvas(Math.round(picture.width * scale), Math.round(picture.height * scale))
  const pen = canvas.getContext('2d')!
  // What is transparent would turn black.
  pen.fillStyle = 'white'
  pen.fillRect(0, 0, canvas.width, canvas.height)
  pen.drawImage(picture, 0, 0, canvas.width, canvas.height)
  const fitted = await canvas.convertToBlob({ type: 'image/jpeg', quality: quality / 100 })
  return new File([fitted], 'photo.jpg', { type: fitted.type })
}

function download(address: string, name: string) {
  Object.assign(document.createElement('a'), { href: address, download: name }).click()
  return address
}

const atLogout = (end: () => void) => sessionSignal().addEventListener('abort', end, { once: true })

/** Files in a browser, where a saved file's path is its address within the page. */
export const browserFiles = {
  maySaveFiles: async () => true,
  chooseFiles,
  async takePhoto(choice) {
    const capture = choice.from === 'album' ? undefined : choice.front ? 'user' : 'environment'
    const [file] = await chooseFiles({ accept: 'image/*', capture })
    // What the browser can't draw is left to the caller's own check.
    return file && (choice.width || choice.height) ? fitPhoto(file, choice).catch(() => file) : file
  },
  async saveFile(file, name) {
    const path = URL.createObjectURL(file)
    atLogout(() => URL.revokeObjectURL(path))
    return download(path, name)
  },
  async openFile(path) {
    const shown = window.open(path, '_blank')
    atLogout(() => shown?.close())
  },
  async shareFile(path, name, words?: SharedWords) {
    const blob = await (await fetch(path)).blob()
    const shared = {
      title: words?.subject,
      text: words?.message,
      files: [new File([blob], name, { type: blob.type })],
    }
    if (navigator.canShare?.(shared)) await navigator.share(shared)
    else download(path, name)
  },
  deleteFile: async path => URL.revokeObjectURL(path),
} satisfies Partial<Hardware>
