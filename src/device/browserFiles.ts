/*
 * Chooses, saves, opens and shares files by means of the page alone. `saveFile` turns a file into
 * a blob address, which the other methods then take as its path. That address and the windows
 * opened from it end with the login.
 */
import { sessionSignal } from '#base/scope'
import type { FileChoice, Hardware, SharedWords } from './hardware'

function chooseFiles({ accept = '', multiple = false }: FileChoice) {
  const input = Object.assign(document.createElement('input'), {
    type: 'file',
    accept,
    multiple,
    hidden: true,
  })
  // WebKit clears away an input that isn't in the page, even while its chooser is open.
  document.body.append(input)
  // A cancelled chooser gives an empty list, not an error. The handlers are set before the click
  // that opens it, and the input goes either way.
  return new Promise<File[]>(resolve => {
    input.onchange = () => resolve([...(input.files ?? [])])
    input.oncancel = () => resolve([])
    input.click()
  }).finally(() => input.remove())
}

function download(address: string, name: string) {
  Object.assign(document.createElement('a'), { href: address, download: name }).click()
  return address
}

/**
 * The signal is read at the call, so `end` belongs to the login of that moment.
 */
const atLogout = (end: () => void) => sessionSignal().addEventListener('abort', end, { once: true })

/** Files in a browser, where a saved file's path is its address within the page. */
export const browserFiles = {
  maySaveFiles: async () => true,
  chooseFiles,
  choosePhoto: async () => (await chooseFiles({ accept: 'image/*' })).at(0),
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
    // Browsers that can't share files, or lack `canShare`, download the file instead.
    if (navigator.canShare?.(shared)) await navigator.share(shared)
    else download(path, name)
  },
  deleteFile: async path => URL.revokeObjectURL(path),
} satisfies Partial<Hardware>
