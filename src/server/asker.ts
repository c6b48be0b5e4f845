import type { Call } from './communication'
import { isRecord } from './read'

/** How a list was asked for, as it can be written down, and what came. */
export interface Heard {
  call: Partial<Call>
  reply: unknown
}

export interface Asker {
  /** Hears why there is nothing. */
  tell: (message: string) => void
  /** Nobody waits for the answer: neither a cover nor a message shows. */
  isUnseen: boolean
  /** An answer that the app has already will do. */
  mayRecall?: boolean
  /** Hears each answer. */
  hear?: (heard: Heard) => void
  /** Wants the page of a list that stands so far behind the one that is asked for. */
  pagesOn?: number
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

const isPage = /^page(Index|No|Number)?$/i

/** What is sent, for the page of its list that the asker wants. */
export function toPage<Sent>(sent: Sent): Sent {
  const pagesOn = asker?.pagesOn
  if (!pagesOn || !isRecord(sent)) return sent
  const turned = Object.entries(sent).map(([name, value]) => {
    const page = Number(value) + pagesOn
    return [name, isPage.test(name) ? (typeof value === 'string' ? String(page) : page) : value]
  })
  return Object.fromEntries(turned)
}
