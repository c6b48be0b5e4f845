import { dayOf } from '#base/days'
import { idOrZero, number, type Read, record, text } from '#server/read'
import { serverMoment } from './staffService'

export const extensionRequest = record({
  extensionId: idOrZero,
  status: text,
  extentionReason: text,
  numberOfDays: number,
  expairyDate: serverMoment,
})

export type ExtensionRequest = Read<typeof extensionRequest>

/** So many calendar days later, at the same time of day. */
export function expiryAfter(start: number, days: number) {
  const expiry = new Date(start)
  return expiry.setDate(expiry.getDate() + days)
}

/** The day of the expiry still belongs to the period. */
export const isPast = (expiry: number | undefined, at: number) => !!expiry && dayOf(at) > dayOf(expiry)
