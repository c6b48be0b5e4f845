import { getCompanyCode } from '#base/identity'
import { textMessages } from '#base/texts'
import { t } from '#base/translate'
import { endingOf, pictures } from '#device/chosenFiles'
import { askForStoragePermissions, openFile, saveAndOpen, saveDocument } from '#device/files'
import { tell } from '#frame/popups'
import { toastrMessage } from '#frame/toast'
import type { TemplateResult } from '#frame/view'
import { uploadImgPdfFile } from '#server/storedFiles'
import type { Attachment } from '#ui/attachments'
import { downloadAttachment, storedPicture } from '#ui/storedAttachment'

/** Whose files they are, as the servers name their folders. */
type Folder = 'TASK' | 'GOAL'

const noFile = () => tell('No file found.', textMessages.messageTitle.alert)

/** Gives the name under which the file is stored. */
export const uploadTo = (folder: Folder) => async (file: File) =>
  (await uploadImgPdfFile(file, { folder: `PMS/${getCompanyCode()}/${folder}` })).name

/** Downloaded at the first tap, and opened from its copy from then on. A task's picture opens at once. */
export function pmsFile(folder: Folder, name: string): Attachment<string> {
  const question = { DocumentOf: `PMS\\${getCompanyCode()}\\${folder}` }
  const isPicture = pictures.includes(endingOf(name))
  let copy: string | undefined
  let picture: Promise<TemplateResult> | undefined
  const open = async () => {
    await askForStoragePermissions()
    if (copy) return openFile(copy, name)
    const ended = navigator.onLine ? toastrMessage({ message: t('Downloading file...') }) : undefined
    const opensAtOnce = isPicture && folder === 'TASK'
    const save = opensAtOnce ? saveDocument : saveAndOpen
    copy = await downloadAttachment(name, question, noFile, save).finally(ended)
    if (copy && opensAtOnce) await openFile(copy, name)
  }
  return {
    name,
    data: name,
    open,
    ...(isPicture && { picture: () => (picture ??= storedPicture(name, question)) }),
  }
}
