import { dataOf } from '#features/bank/schemeReplies'
import { count, list, type Read, record, reply, yes } from '#server/read'
import { quiet } from '#server/servers'
import { amount, type Money } from '#ui/money'
import { welfareServices } from './welfare.server'

const price = record({
  rentBreakUp: list(record({ noOfRooms: count, noOfDays: count, pricePerday: amount, total: amount })),
  totalPrice: amount,
  isConsecutiveApplied: yes,
})
export type Price = Read<typeof price> & { totalPrice: Money }

export const getTotalPrice = (query: object) =>
  welfareServices.get('getBookingTotalPrice', query, reply(price), { ...quiet, anyCode: true }).then(
    ({ data, message }): Price => ({
      ...data,
      totalPrice: dataOf({ data: data.totalPrice, message }),
    }),
  )
