import { t } from '#frame/translate'

/** 1 day, 1.5 days; a dash where the number is missing. */
export const daysText = (days?: number) =>
  days === undefined ? '–' : `${days} ${days === 1 ? t('day') : t('days')}`
