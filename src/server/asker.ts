export interface Asker {
  /** Hears why there is nothing. */
  tell: (message: string) => void
  /** Nobody waits for the answer: neither a cover nor a message shows. */
  isUnseen: boolean
  /** An answer that the app has already will do. */
  mayRecall?: boolean
  /** Hears each reply, with the name of its request. */
  hear?: (reply: unknown, name: string) => void
}

let asker: Asker | undefined

/** For the request layer, as soon as it is asked. */
export const whoAsks = () => asker

/** It holds for what `fetch` asks before it first waits. */
export function askAs<T>(one: Asker, fetch: () => T) {
  const former = asker
  asker = one
  try {
    return fetch()
  } finally {
    asker = former
  }
}
