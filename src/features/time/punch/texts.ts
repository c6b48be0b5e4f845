import { readDate } from '#base/dates'
import { t } from '#base/translate'
import { clockText } from '#ui/dayName'
import type { PunchType } from './punch.server'

/** "Punched in, 8:56 am", by the company's clock. */
export const doneText = (type: PunchType, time: string) =>
  `${type === 'PUNCHIN' ? t('Punched in') : t('Punched out')}, ${clockText(readDate(time))}`

/** For a punch of which nobody knows whether it has arrived. */
export const punchOpenText = () => t("Your last punch isn't confirmed yet.")
