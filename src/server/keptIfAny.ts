import { onceALogin } from '#base/once'
import type { Answering } from './servers'

const none = Symbol()

/** A list that is kept for the login. An empty one is asked for again: a server may have refused it. */
export function keptIfAny<Given extends (string | number)[], T, Wanted>(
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
