import type { InOutTimes } from '../attendance.server'
import { calculateTime } from '../times'

/** How long a short leave may last. */
export function longestText(minutes: number) {
  const hours = Math.floor(minutes / 60)
  return `Short leave can be applied for maximum of ${hours}${hours > 1 ? ' hrs' : ' hr'} and ${minutes % 60} mins`
}

/** What is wrong with the times of a short leave: it keeps to the shift and to its longest time. */
export function shortLeaveFault(
  asked: { inTime: string; outTime: string },
  { inTime, outTime, slTimeConfig }: Pick<InOutTimes, 'inTime' | 'outTime' | 'slTimeConfig'>,
) {
  const isNight = outTime < inTime
  const sinceStart = (time: string) => calculateTime(inTime, time, isNight && time < inTime)
  const [start, end] = [sinceStart(asked.inTime), sinceStart(asked.outTime)]
  const isOutside = start < 0 || end <= start || end > sinceStart(outTime)
  if (isOutside && !isNight) return 'Time should not exceed actual shift hours.'
  if (isOutside || end - start > slTimeConfig.value / 60)
    return 'Time should not exceed from actual shift hours.'
}
