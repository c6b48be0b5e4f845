import { sessionVars } from '#base/vars'
import { openFile, saveDocument } from '#device/files'
import { randomName } from '#frame/randomName'
import { toastrMessage } from '#frame/toast'
import { type AnyView, html, t } from '#frame/view'
import { showAlertDialog } from './parts'

/** A file that the servers keep. */
export interface SeparationLetter {
  name: string
  address: string
}

declare global {
  interface SessionVars {
    /** Where the letters lie that were saved during this login, by their addresses. */
    _eSeperationLetterPath: Record<string, string | undefined>
  }
}

const pathOf = ({ address }: SeparationLetter) => sessionVars._eSeperationLetterPath?.[address]

/** Letters of several steps and people bear the same name: none may overwrite another. */
const uniqueName = (name: string) => name.replace(/(\.[^.]*)?$/, `_${randomName().slice(0, 6)}$1`)

async function downloadLetterDetail({ name, address }: SeparationLetter) {
  if (!address) return void showAlertDialog(t('File download error'))
  const path = await saveDocument({ address, name: uniqueName(name) })
  if (path) sessionVars._eSeperationLetterPath = { ...sessionVars._eSeperationLetterPath, [address]: path }
  return path
}

/** Opens the saved file, after downloading it where that hasn't happened yet. */
export async function viewLetterUpload(letter: SeparationLetter) {
  const path = pathOf(letter) ?? (await downloadLetterDetail(letter))
  if (path) await openFile(path, letter.name)
}

/** A letter to download, and from then on to view. */
export function letterControl(host: AnyView, label: string, letter: SeparationLetter) {
  const isSaved = !!pathOf(letter)
  const download = async () => {
    if (!(await downloadLetterDetail(letter))) return
    toastrMessage({ type: 'success', message: t('File downloaded successfully') })
    host.requestUpdate()
  }
  return html`<button
    class="box flex-wrap w-100 border-0 text-start text-body"
    type="button"
    @click=${() => (isSaved ? viewLetterUpload(letter) : download())}
  >
    <i class="bi bi-file-earmark-text"></i>
    <span style="flex: 1 1 9rem"><b>${label}</b><small>${letter.name}</small></span>
    <b class="text-primary ms-auto">${t(isSaved ? 'View' : 'Download')}</b>
  </button>`
}
