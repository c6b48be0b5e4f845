import { formatDate, readDate } from '#frame/dates'
import { t } from '#frame/translate'

/** 1 day, 1.5 days; a dash where the number is missing. */
export const daysText = (days?: number) =>
  days === undefined ? '–' : `${days} ${days === 1 ? t('day') : t('days')}`

/** March 2026 */
export const monthInWords = (day: string) => formatDate(readDate(day), { month: 'long', year: 'numeric' })
