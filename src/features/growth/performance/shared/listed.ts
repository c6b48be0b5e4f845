import { asIs, first, named, number, type Reader, record } from '#server/read'

const codeOf: Reader<number | undefined> = reply => first(record({ Code: number }))(reply)?.Code

/** For `isDone`, where a reply is a list whose first entry must have `Code` 1. */
export const hasCode: Reader<boolean> = reply => codeOf(reply) === 1

/** For `isDone`, where such a `Code` may be missing. */
export const hasNoOtherCode: Reader<boolean> = reply => (codeOf(reply) ?? 1) === 1

/** The rows that such a reply holds under this name; none without success. */
export function listed<Name extends string, T, Wanted>(
  name: Name,
  rows: Reader<T[], Wanted>,
): Reader<T[], { [Own in Name]: Wanted }[]> {
  const entry = first(record({ found: named(name, asIs) }))
  return reply => rows(hasNoOtherCode(reply) ? entry(reply)?.found : undefined)
}
