import { now } from '#base/clock'
import { t } from '#base/translate'
import { clockText } from '#ui/dayName'
import type { PunchType } from './punch.server'

/** Punched in, 8:56 am */
export const doneText = (type: PunchType) =>
  `${type === 'PUNCHIN' ? t('Punched in') : t('Punched out')}, ${clockText(now())}`
