/*
 * Sums up a request as a few labelled texts, with one function for each kind of request. They
 * share a pattern: fetch the details by the record, return undefined if the essential values are
 * missing, and otherwise build the facts.
 */
import { inOneLine } from '#base/lines'
import { shortDay } from '#features/approvals/card'
import type { RequestDetails } from '#features/approvals/details'
import { t } from '#frame/view'
import { timeSpan } from '../../times'
import {
  getExtraTimeDetails,
  getOutdoordata,
  getRegularizedata,
  getShiftChangeRequest,
} from './approval.server'

type Told = RequestDetails['told']

export const toldDays: Told = async record => {
  const days = await getOutdoordata(record)
  // One entry without a date withholds the whole summary, rather than giving a list that lacks a
  // day.
  if (!days[0] || days.some(({ Date }) => !Date)) return
  const byTimes = new Map<string, (string | undefined)[]>()
  for (const { Date, InTime, OutTime } of days) {
    const times = timeSpan(InTime, OutTime)
    // Days with equal times share a line. If the 3rd and 5th have the same times and the 4th has
    // others, the 3rd and 5th come on the first line and the 4th on the second, because a Map
    // keeps the order in which its keys were added.
    byTimes.set(times, [...(byTimes.get(times) ?? []), shortDay(Date)])
  }
  return {
    'Applied for': days[0].OutdoorType,
    Reason: t(days[0].Reason),
    Date: [...byTimes].map(([times, dates]) => inOneLine(...dates, times)).join('\n'),
  }
}

/** Without a label of its own: several requests are told in one line each. */
function punched(inTime?: string, outTime?: string) {
  const times = timeSpan(inTime, outTime)
  // An empty span is returned as it is, so that the word "punched" doesn't stand without times.
  return times && t('punched {times}', { times })
}

export const toldTimes: Told = async record => {
  const day = await getRegularizedata(record)
  // One requested time is enough; only a request with neither is left out.
  if (!day?.Regin && !day?.Regout) return
  const asked = inOneLine(shortDay(day.Date), timeSpan(day.Regin, day.Regout))
  return { Date: inOneLine(asked, punched(day.ActualIn, day.ActualOut)), Reason: day.Reason }
}

export const toldShift: Told = async record => {
  const { Table1: request } = await getShiftChangeRequest(record)
  if (!request?.AppShiftDesc) return
  return { Date: shortDay(request.DATE), Requested: request.AppShiftDesc }
}

export const toldHours: Told = async record => {
  // Just the first row is told. An empty Table1 makes request undefined, which the next check
  // catches.
  const [request] = (await getExtraTimeDetails(record)).Table1
  if (!request?.TotalRoundTime) return
  const { Date, ActualIn, ActualOut, TotalRoundTime } = request
  return {
    Date: inOneLine(shortDay(Date), punched(ActualIn, ActualOut)),
    'Time to grant': `${TotalRoundTime} ${t('hours')}`,
  }
}
