import { inOneLine } from '#base/lines'
import { t } from '#base/translate'
import { clockText, dayText } from '#ui/dayName'
import type { GivenBadge } from './rewards.server'

/** Tells the buttons of one card from those of the next, whatever day it is. */
export const givenBadgeName = ({ badge, receiver }: GivenBadge) =>
  inOneLine(
    `${badge.name} ${t('to', 'a person')} ${receiver.name}`,
    dayText(badge.createdDate),
    clockText(badge.createdDate),
  )
