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

/** It holds for what `fetch` asks before it first waits. */
function askAs<T>(one: Asker, fetch: () => T) {
  const former = asker
  asker = one
  try {
    return fetch()
  } finally {
    asker = former
  }
}

/**
 * A server that has nothing often says why: "Claims are closed until 5 January." Whoever shows the answer finds the
 * reason here, whatever is made of the answer on its way. Unseen, it reads without a cover or a message; `mayRecall` takes
 * what was read last.
 */
export function withReason<T>(
  fetch: () => T,
  isUnseen = false,
  mayRecall = false,
): { answer: T; reason: () => string } {
  let heard = ''
  const tell = (message: string) => {
    heard ||= reasonIn(message)
  }
  return { answer: askAs({ tell, isUnseen, mayRecall }, fetch), reason: () => heard }
}

/** For the request layer, as soon as it is asked. */
export const whoAsks = () => asker
