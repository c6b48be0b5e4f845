import { RequestError } from '#server/errors'
import { type Reader, text } from '#server/read'
import { fetchFailed } from './pensioner/pensionerService'

/** A record's id goes back as it came, a number or a text. 0 is none. */
export type RecordId = string | number

export const recordId: Reader<RecordId | undefined> = value => {
  const id = typeof value === 'number' ? value : text(value)
  return /^0?$/.test(`${id}`) ? undefined : id
}

/** A reply's data, where a screen can show nothing without them. */
export function dataOf<T>({ data, message }: { data: T | undefined; message: string }): T {
  if (data === undefined) throw new RequestError(message || fetchFailed, 200)
  return data
}
