import { t } from '#base/translate'

const minutesOf = (time: string) => Number(time.slice(0, 2)) * 60 + Number(time.slice(3))

/** "01:30" for an hour and a half. */
function msToTime(ms: number) {
  const minutes = Math.floor(ms / 60_000)
  return [Math.floor(minutes / 60), minutes % 60].map(part => String(part).padStart(2, '0')).join(':')
}

/** From one time of day to another, which is on the next day where it is the earlier one. */
export const duration = (from: string, to: string) =>
  msToTime(((minutesOf(to) - minutesOf(from) + 1440) % 1440) * 60_000)

/** "09:00 to 18:00"; empty where neither is known. */
export const timeSpan = (from?: string, to?: string) =>
  from || to ? `${from ?? '?'} ${t('to')} ${to ?? '?'}` : ''
