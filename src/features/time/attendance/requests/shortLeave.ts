import type { InOutTimes } from '../attendance.server'
import { calculateTime } from '../times'
import type { ShortLeaveReason, Times } from './requests.server'

/** How long a short leave may last. */
export function longestText(minutes: number) {
  const hours = Math.floor(minutes / 60)
  return `Short leave can be applied for maximum of ${hours}${hours > 1 ? ' hrs' : ' hr'} and ${minutes % 60} mins`
}

/** What is wrong with the times of a short leave: it keeps to the shift, to its longest time and to its reason. */
export function shortLeaveFault(
  asked: Times,
  reason: ShortLeaveReason | '',
  { inTime, outTime, slTimeConfig }: Pick<InOutTimes, 'inTime' | 'outTime' | 'slTimeConfig'>,
) {
  const isLong = calculateTime(asked.inTime, asked.outTime, true) > (slTimeConfig.value || Infinity) / 60
  const tooLong = isLong ? 'Time should not exceed from actual shift hours.' : undefined
  if (!inTime || !outTime) return tooLong
  if (reason === 'early' && asked.outTime !== outTime)
    return 'Early going ends with the shift. For other hours choose “In between”.'
  const isNight = outTime < inTime
  const sinceStart = (time: string) => calculateTime(inTime, time, isNight && time < inTime)
  const [start, end] = [sinceStart(asked.inTime), sinceStart(asked.outTime)]
  const isOutside = start < 0 || end <= start || end > sinceStart(outTime)
  if (!isOutside) return tooLong
  return isNight
    ? 'Time should not exceed from actual shift hours.'
    : 'Time should not exceed actual shift hours.'
}
