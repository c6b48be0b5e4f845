import { textMessages } from '#base/texts'
import { t } from '#base/translate'

const { transferMessages } = textMessages

export function fileFault({ name, size }: Pick<File, 'name' | 'size'>) {
  if (!/\.(docx?|pdf|png|jpe?g|txt|xls)$/i.test(name)) return t(transferMessages.invalid_file)
  if (size > 512 * 1024) return t(transferMessages.file_size)
}

/** The options of `Attachments` for a transfer request, and for the decision on it. */
export const transferFileRules = () => ({
  limit: 5,
  replaces: true,
  hint: t('Up to 512 KB'),
  accept: '.docx,.doc,.pdf,.png,.jpeg,.txt,.jpg,.xls',
  photo: { width: 1280, height: 1280, quality: 60 },
  check: fileFault,
})
