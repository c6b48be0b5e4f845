import { dayOf } from '#base/days'
import {
  asIs,
  dictionary,
  idOrZero,
  map,
  number,
  type Read,
  type Reader,
  record,
  rowsWith,
  text,
} from '#server/read'
import { serverMoment } from './staffService'

const extensionRequest = record({
  extensionId: idOrZero,
  status: text,
  extentionReason: text,
  numberOfDays: number,
  expairyDate: serverMoment,
})

export type ExtensionRequest = Read<typeof extensionRequest>

/** A list of a case, whatever the bank's server calls it: its rows are known by this field. */
export const rowsKnownBy = <Name extends string, T extends Record<Name, unknown>>(
  name: Name,
  row: Reader<T>,
): Reader<T[]> =>
  map(dictionary(asIs), reply => {
    const lists = Object.values(reply).map(rowsWith(name, row))
    return lists.find(rows => rows.length) ?? []
  })

export const extensionRequests: Reader<ExtensionRequest[]> = rowsKnownBy('extentionReason', extensionRequest)

/** So many calendar days later, at the same time of day. */
export function expiryAfter(start: number, days: number) {
  const expiry = new Date(start)
  return expiry.setDate(expiry.getDate() + days)
}

/** The day of the expiry still belongs to the period. */
export const isPast = (expiry: number | undefined, at: number) => !!expiry && dayOf(at) > dayOf(expiry)
