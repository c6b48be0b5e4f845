import { now } from '#base/clock'
import { getMilisecondsToFormatedTime, getProperDate, reFormateDateTimeObj } from '#base/dates'

/** When a trip started, from a date text of the server. */
export function readTripStart(text: string) {
  const read = reFormateDateTimeObj(text)?.getTime() ?? Number.NaN
  return Number.isNaN(read) ? Date.parse(getProperDate(text)) : read
}

/** How long an ended trip took, as 01:05:09. */
export const durationOf = ({ StartTime, EndTime }: { StartTime: string; EndTime: string }) =>
  getMilisecondsToFormatedTime(readTripStart(EndTime) - readTripStart(StartTime))

/** How long a trip has been running that started at this time, in the same way. */
export const runningFor = (start: string) =>
  getMilisecondsToFormatedTime(now() - readTripStart(start)) ?? '00:00:00'
