import { t } from '../../frame/translate'
import { now } from '../../server/clock'
import type { PunchType } from './punch.server'

/** 8:56 am */
export const clockText = (time: Date | number) =>
  new Date(time).toLocaleTimeString('en-GB', { hour: 'numeric', minute: '2-digit', hour12: true })

/** Punched in, 8:56 am */
export const doneText = (type: PunchType) =>
  `${type === 'PUNCHIN' ? t('Punched in') : t('Punched out')}, ${clockText(now())}`
