import { RequestError } from '#server/errors'
import { type Reader, text } from '#server/read'
import { fetchFailed } from './pensioner/pensionerService'

/** For a read that shows its failure in its own place. */
export const quiet = { quiet: true }

/** The same for one whose code 0 says that there is nothing. */
export const quietOrNone = { quiet: true, zeroIsNone: true }

/** A record's id goes back as it came, a number or a text. 0 is none. */
export type RecordId = string | number

export const recordId: Reader<RecordId | undefined> = value =>
  (typeof value === 'number' ? value : text(value)) || undefined

/** A reply's data, where a screen can show nothing without them. */
export function dataOf<T>({ data, message }: { data: T | undefined; message: string }): T {
  if (data === undefined) throw new RequestError(message || fetchFailed, 200)
  return data
}
