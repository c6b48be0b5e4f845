import { now } from '#base/clock'
import { t } from '#base/translate'

/** For the time of day, by the server's clock. */
export function greeting() {
  const hour = new Date(now()).getHours()
  return hour < 12 ? t('Good Morning') : hour < 17 ? t('Good Afternoon') : t('Good Evening')
}
