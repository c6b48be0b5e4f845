import { formatDate, readDate } from '#frame/dates'
import { t } from '#frame/translate'

/** 1 day, 1.5 days; a dash where the number is missing. */
export const daysText = (days?: number) =>
  days === undefined ? '–' : `${days} ${days === 1 ? t('day') : t('days')}`

const inWords = (day: string, format: Intl.DateTimeFormatOptions) => formatDate(readDate(day), format)

/** 24 March 2026 */
export const dayInWords = (day: string) => inWords(day, { day: 'numeric', month: 'long', year: 'numeric' })

/** March 2026 */
export const monthInWords = (day: string) => inWords(day, { month: 'long', year: 'numeric' })
