let tell: ((message: string) => void) | undefined

const plain =
  /^(.*\bsuccess(ful|fully)?|(sorry,? *)?(no|data|records?)\b[^.!]*\b(found|available|exists?|data|records?)) *[.!]?$/i

/** What a message says beyond that there is nothing. */
export const reasonIn = (message: string) => (plain.test(message.trim()) ? '' : message)

/**
 * A server that has nothing often says why: "Claims are closed until 5 January." Whoever shows the answer finds the
 * reason here, whatever is made of the answer on its way. It holds for what `fetch` asks before it first waits.
 */
export function withReason<T>(fetch: () => T): { answer: T; reason: () => string } {
  const former = tell
  let heard = ''
  tell = message => {
    heard ||= reasonIn(message)
  }
  try {
    return { answer: fetch(), reason: () => heard }
  } finally {
    tell = former
  }
}

/** For the request layer, as soon as it is asked: whom to tell. */
export const whoAsks = () => tell
