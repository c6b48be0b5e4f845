import { refused } from '#server/errors'
import { id, map } from '#server/read'
import type { Answering } from '#server/servers'
import { fetchFailed } from './pensioner/pensionerService'

/** 0 is none. */
export const recordId = map(id, found => (/^0?$/.test(`${found}`) ? undefined : found))

/** A reply's data, where a screen can show nothing without them. */
export function dataOf<T>(reply: { data: T | undefined; message: string; code?: number }): T {
  const { data, message, code } = reply
  if (data !== undefined) return data
  const isNone = code === 0 && !!message
  throw Object.assign(refused(message || fetchFailed), { isNone })
}

/** The same of a request's reply. */
export const dataIn = <T, Wanted>(
  asked: Answering<{ data: T | undefined; message: string; code?: number }, Wanted>,
): Answering<T, Wanted> => asked.then(dataOf)
