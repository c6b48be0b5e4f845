interface Asker {
  /** Hears why there is nothing. */
  tell: (message: string) => void
  /** Nobody waits for the answer: neither a cover nor a message shows. */
  isUnseen: boolean
  /** An answer that the app has already will do. */
  mayRecall?: boolean
}

let asker: Asker | undefined

const plain =
  /^(.*\bsuccess(ful|fully)?|(sorry,? *)?(no|data|records?)\b[^.!]*\b(found|available|exists?|data|records?)) *[.!]?$/i

/** What a message says beyond that there is nothing. */
export const reasonIn = (message: string) => (plain.test(message.trim()) ? '' : message)

/**
 * A server that has nothing often says why: "Claims are closed until 5 January." Whoever shows the answer finds the
 * reason here, whatever is made of the answer on its way. It holds for what `fetch` asks before it first waits.
 */
export function withReason<T>(fetch: () => T, isUnseen = false): { answer: T; reason: () => string } {
  const former = asker
  let heard = ''
  const tell = (message: string) => {
    heard ||= reasonIn(message)
  }
  asker = { tell, isUnseen }
  try {
    return { answer: fetch(), reason: () => heard }
  } finally {
    asker = former
  }
}

/** Reads without a cover or a message; `mayRecall` takes what was read last. */
export function unseen<T>(fetch: () => T, mayRecall = false) {
  const former = asker
  asker = { tell: () => {}, isUnseen: true, mayRecall }
  try {
    return fetch()
  } finally {
    asker = former
  }
}

/** For the request layer, as soon as it is asked. */
export const whoAsks = () => asker
