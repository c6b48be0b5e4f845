import { fetchFailed } from '#features/bank/pensioner/pensionerService'
import { RequestError } from '#server/errors'
import { number, type Reader, text } from '#server/read'

/** For a read that shows its failure in its own place. */
export const quiet = { quiet: true }

/** A transaction's id goes back as it came, a number or a text. 0 is none. */
export type TransactionId = string | number

export const transactionId: Reader<TransactionId | undefined> = value =>
  (typeof value === 'number' ? value : text(value)) || undefined

export const policyCode: Reader<string> = value => text(value).trim().toLowerCase()

/** By the servers' numbers. */
const statuses = ['draft', 'confirmed', 'approved', 'rejected'] as const
export type Status = (typeof statuses)[number]

export const status: Reader<Status | undefined> = value => statuses[number(value) ?? -1]

/** A reply's data, where a screen can show nothing without them. */
export function dataOf<T>({ data, message }: { data: T | undefined; message: string }): T {
  if (data === undefined) throw new RequestError(message || fetchFailed, 200)
  return data
}
