import { inOneLine } from '#base/lines'
import { t } from '#base/translate'
import { momentName } from '#ui/dayName'
import type { GivenBadge } from './rewards.server'

/** Tells the buttons of one card from those of the next. */
export const givenBadgeName = ({ badge, receiver }: GivenBadge) =>
  inOneLine(`${badge.name} ${t('to', 'a person')} ${receiver.name}`, momentName(badge.createdDate))
