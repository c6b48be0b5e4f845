import { t } from '#base/translate'

/** Holds a field to a length, and says how much of it is left. */
export const limitedTo = (maxLength: number, text: string) => ({
  maxLength,
  note: `${Math.max(0, maxLength - text.length)} ${t('characters left.')}`,
})
