import { formatDate, readDate } from '#base/dates'
import { inOneLine } from '#base/lines'
import { t } from '#base/translate'

/** Servers that add up parts of days send 5.010000000000001. */
const rounded = (days: number) => Number(days.toFixed(2))

/** 1 day, 1.5 days; a dash where the number is missing. */
export const daysText = (days?: number) =>
  days === undefined ? '–' : `${rounded(days)} ${rounded(days) === 1 ? t('day') : t('days')}`

/** March 2026 */
export const monthInWords = (day: string) => formatDate(readDate(day), { month: 'long', year: 'numeric' })

/** "8 credited, 1 taken"; a figure that isn't known is left out. */
export const movesText = (credited?: number, taken?: number) =>
  inOneLine(
    credited !== undefined && `${rounded(credited)} ${t('credited')}`,
    taken !== undefined && `${rounded(taken)} ${t('taken')}`,
  )
