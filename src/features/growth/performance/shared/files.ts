import { getCompanyCode } from '#base/identity'
import { textMessages } from '#base/texts'
import { t } from '#base/translate'
import { askForStoragePermissions, openFile } from '#device/files'
import { tell } from '#frame/popups'
import { toastAlert } from '#frame/toast'
import { uploadImgPdfFile } from '#server/storedFiles'
import type { Attachment } from '#ui/attachments'
import { downloadAttachment } from '#ui/storedAttachment'

/** Whose files they are, as the servers name their folders. */
type Folder = 'TASK' | 'GOAL'

const noFile = () => tell('No file found.', textMessages.messageTitle.alert)

/** Gives the name under which the file is stored. */
export const uploadTo = (folder: Folder) => async (file: File) =>
  (await uploadImgPdfFile(file, { folder: `PMS/${getCompanyCode()}/${folder}` })).name

/** Downloaded at the first tap, and opened from its copy from then on. */
export function pmsFile(folder: Folder, name: string): Attachment<string> {
  let copy: string | undefined
  const open = async () => {
    await askForStoragePermissions()
    if (copy) return openFile(copy, name)
    if (navigator.onLine) toastAlert(t('Downloading file...'))
    copy = await downloadAttachment(name, { DocumentOf: `PMS\\${getCompanyCode()}\\${folder}` }, noFile)
  }
  return { name, data: name, open }
}
