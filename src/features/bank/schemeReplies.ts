import { RequestError } from '#server/errors'
import { type Id, id, map } from '#server/read'
import { fetchFailed } from './pensioner/pensionerService'

export type RecordId = Id

/** 0 is none. */
export const recordId = map(id, found => (/^0?$/.test(`${found}`) ? undefined : found))

/** A reply's data, where a screen can show nothing without them. */
export function dataOf<T>({ data, message }: { data: T | undefined; message: string }): T {
  if (data === undefined) throw new RequestError(message || fetchFailed, 200)
  return data
}
