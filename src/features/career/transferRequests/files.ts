import { t } from '#base/translate'
import type { FileRule } from '#device/chosenFiles'

export const transferable: FileRule = {
  endings: ['jpg', 'png', 'pdf', 'doc', 'docx', 'xls', 'txt'],
  most: 512 * 1024,
}

/** The options of `Attachments` for a transfer request, and for the decision on it. */
export const transferFileRules = () => ({
  limit: 5,
  replaces: true,
  hint: t('Up to 512 KB'),
  takes: transferable,
  photo: { width: 1280, height: 1280, quality: 60 },
})
