import { onceALogin } from '#base/once'

const none = Symbol()

/** A list that is kept for the login; an empty one is asked for again. */
export function keptIfAny<Given extends number[], T>(ask: (...given: Given) => Promise<T[]>) {
  const kept = onceALogin(async (...given: Given) => {
    const rows = await ask(...given)
    return rows.length ? rows : Promise.reject(none)
  })
  return (...given: Given) =>
    kept(...given).catch((error): T[] => {
      if (error !== none) throw error
      return []
    })
}
