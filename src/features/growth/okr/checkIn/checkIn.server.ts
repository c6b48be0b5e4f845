import { count, type Id, list, type Read, record, text, unread } from '#server/read'
import { moment } from '#server/readDates'
import { addsTo, microService } from '#server/servers'
import { okrOrNone, okrPercent, standard } from '../okr.server'

const checkIn = record({
  reviewedScore: okrPercent,
  okrStatus: count,
  employeeName: text,
  createdOn: moment('YYYY-MM-DD'),
})
export type CheckIn = Read<typeof checkIn>

export const getCheckInHistory = (OkrId: Id) =>
  microService.get('getOkrCheckInHistory', { OkrId }, list(checkIn), okrOrNone)

export const sendCheckIn = (checkIn: { okrId: Id; reviewedScore: number; okrStatus: number }) =>
  microService.post('okrCheckIn', checkIn, unread, {
    ...standard,
    ...addsTo(
      () => getCheckInHistory(checkIn.okrId),
      one => one.reviewedScore === checkIn.reviewedScore && one.okrStatus === checkIn.okrStatus,
    ),
  })
