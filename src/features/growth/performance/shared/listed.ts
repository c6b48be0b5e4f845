import { asIs, count, first, named, type Reader, record } from '#server/read'

/** For `isDone`, where a reply is a list whose first entry has `Code` 1 on success. */
export const hasCode: Reader<boolean> = reply => first(record({ Code: count }))(reply)?.Code === 1

/** The rows that such a reply holds under this name; none without success. */
export function listed<T>(name: string, rows: Reader<T[]>): Reader<T[]> {
  const entry = first(record({ found: named(name, asIs) }))
  return reply => rows(hasCode(reply) ? entry(reply)?.found : undefined)
}
