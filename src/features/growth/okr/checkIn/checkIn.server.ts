/*
 * Reads the check-ins of one objective and sends a new one, handing `addsTo` the matching history
 * entry so that the two stay together.
 */
import { getEmployeeName } from '#base/identity'
import { count, type Id, list, type Read, record, text, unread } from '#server/read'
import { momentOrDay } from '#server/readDates'
import { addsTo, microService } from '#server/servers'
import { okrOrNone, okrPercent, standard } from '../okr.server'

const checkIn = record({
  reviewedScore: okrPercent,
  okrStatus: count,
  employeeName: text,
  createdOn: momentOrDay('YYYY-MM-DD'),
})
export type CheckIn = Read<typeof checkIn>

export const getCheckInHistory = (OkrId: Id) =>
  microService.get('getOkrCheckInHistory', { OkrId }, list(checkIn), okrOrNone)

/**
 * The entry given to `addsTo` is the check-in under the user's own name, without a `createdOn`.
 */
export const sendCheckIn = (okrId: Id, checkIn: { reviewedScore: number; okrStatus: number }) =>
  microService.post('okrCheckIn', { okrId, ...checkIn }, unread, {
    ...standard,
    ...addsTo(() => getCheckInHistory(okrId), { ...checkIn, employeeName: getEmployeeName() }),
  })
