import type { Day } from '#base/days'
import { dataOf } from '#features/bank/schemeReplies'
import { count, type Id, list, type Read, record, reply, yes } from '#server/read'
import { quiet } from '#server/servers'
import { amount, type Money } from '#ui/money'
import { welfareServices } from './welfare.server'

const price = record({
  rentBreakUp: list(record({ noOfRooms: count, noOfDays: count, pricePerday: amount, total: amount })),
  totalPrice: amount,
  isConsecutiveApplied: yes,
})
export type Price = Read<typeof price> & { totalPrice: Money }

/** What is missing is left out of the request. */
export interface PriceQuery {
  PurposeId?: number
  ReasonId?: number
  HouseTypeId?: number
  CheckinDate?: Day
  CheckoutDate?: Day
  TotalRoomOrBedCount?: number
  GuestHouseId?: Id
  BookingId?: Id
}

export const getTotalPrice = (query: PriceQuery) =>
  welfareServices.get('getBookingTotalPrice', query, reply(price), { ...quiet, anyCode: true }).then(
    ({ data, message }): Price => ({
      ...data,
      totalPrice: dataOf({ data: data.totalPrice, message }),
    }),
  )
