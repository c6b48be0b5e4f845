/*
 * Reads the promotion exercise that an employee may leave, sends the opt-out and builds the
 * address of its report. The transactionId that comes with the exercise is what both later calls
 * take, so the read has to come first.
 */
import { apisController } from '#server/addresses'
import { type Id, id, map, type Read, record, reply, text, unread, yes } from '#server/read'
import { day } from '#server/readDates'
import { harmless, microService, orNone } from '#server/servers'

const promotionExercise = record({
  canOptOut: yes,
  transactionId: id,
  exerciseName: text,
  lastDate: day('DD/MM/YYYY'),
  declaration: text,
})
export type PromotionExercise = Read<typeof promotionExercise>

const promotionOptOut = record({ promotionExercise })

export const getPromotionOptOutData = () =>
  microService.get('getPromotionOptOutData', undefined, promotionOptOut, orNone)

/** Gives the server's message. */
export const optOutOfPromotion = (transactionId: Id) =>
  microService.post(
    'optOutOfPromotion',
    { transactionId },
    map(reply(unread), ({ message }) => message),
    harmless,
  )

/**
 * Gives only an address and no report; the popup passes it on to the download.
 */
export const optOutReportAddress = (transactionId: Id) =>
  apisController.address('_mService', 'generatePromotionOptOutReport', { transactionId })
