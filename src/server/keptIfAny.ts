import { onceALogin } from '#base/once'
import type { Answering } from '#server/servers'

const none = Symbol()

/** A list that is kept for the login; an empty one is asked for again. */
export function keptIfAny<Given extends number[], T, Wanted>(
  ask: (...given: Given) => Answering<T[], Wanted>,
) {
  const kept = onceALogin(async (...given: Given) => {
    const rows = await ask(...given)
    return rows.length ? rows : Promise.reject(none)
  })
  return (...given: Given): Answering<T[], Wanted> =>
    kept(...given).catch((error): T[] => {
      if (error !== none) throw error
      return []
    })
}
