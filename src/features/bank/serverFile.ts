import { t } from '#base/translate'
import { askForStoragePermissions, saveAndOpen } from '#device/files'
import { tellError } from '#frame/popups'
import { type Read, record, text } from '#server/read'
import { fetchFailed } from './pensioner/pensionerService'

/** Where a PDF lies that a server has just made. */
export const serverFile = record({ fileUrl: text, fileName: text })

/** Asks for the PDF once the phone may save it, saves it and offers to open it. */
export async function saveServerFile(
  read: () => Promise<Read<typeof serverFile>>,
  usualName: string,
  failure?: string,
) {
  await askForStoragePermissions()
  const { fileUrl, fileName } = await read()
  if (!fileUrl) return void (await tellError(failure ?? fetchFailed))
  await saveAndOpen({
    address: fileUrl,
    name: fileName || `${usualName}.pdf`,
    failureText: failure && t(failure),
  })
}
