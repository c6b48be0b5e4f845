import { user } from '#base/user'
import { sessionVars } from '#base/vars'
import { isRefusal } from './errors'
import { shownText } from './read'

/** Where what a change adds stands, once it has arrived. */
export interface Trace<Answer> {
  rows: () => Promise<unknown[]>
  isIt: (row: unknown) => boolean
  answer?: (row: unknown) => Answer
  /** What stands there before, where that is known. */
  before?: unknown[]
  /** When the user has tapped for what is urgent: who does so anew isn't kept waiting for a look. */
  tappedAt?: number
  /** Tells it from all others, where each try sends something new, such as an id. */
  name?: () => string
}

/** What a change without a clear answer has left for another try. */
export interface FirstTry {
  at: number
  /** Until then it may still come to its list. */
  lateUntil?: number
  /** The rows of its trace that stood there before. */
  before?: unknown[]
  isIt?: Trace<unknown>['isIt']
}

/** What another try of a change would do. With it the app finds out by itself what has become of a lost answer. */
export type Again<Answer = unknown> = 'harmless' | 'own' | Trace<Answer>

/** For a change that sets a value, or whose second try is refused as done already: the app tries again by itself. */
export const harmless = { again: 'harmless' } as const

/** The same for what nobody else can have done: a refusal as done already tells that the first try did it. */
export const own = { again: 'own' } as const

const plain = (value: unknown) => shownText(String(value)).replace(/\s+/g, ' ').trim().toLowerCase()

/** Whether a server gives back what was sent: some lists shorten a text, or write it as their web page needs it. */
export function isAsSent(given: unknown, sent: unknown) {
  const known = plain(given).replace(/ ?(\.\.\.|…)$/, '')
  return known === plain(sent) || (known.length >= 20 && plain(sent).startsWith(known))
}

/** Whether a row holds all of this. A value that is undefined is in no row. */
const holds = (its: object) => (row: object) =>
  Object.entries(its).every(
    ([name, value]) => value !== undefined && isAsSent(row[name as keyof object], value),
  )

/**
 * For a change that adds something, or that its record shows. `rows` reads where it stands then, and `its` knows it by what
 * was sent: by what is the user's own, and doesn't change by itself. Where somebody needs what the lost answer held,
 * `answer` makes it of the row.
 */
export const addsTo = <Row extends object, Answer = never>(
  rows: () => Promise<Row | Row[]>,
  its: { [Name in keyof Row]?: unknown } | ((row: Row) => boolean),
  answer?: (row: Row) => Answer,
) => {
  const isIt = typeof its === 'function' ? its : holds(its)
  return { again: { rows: async () => [await rows()].flat(), isIt, answer } as Trace<Answer> }
}

/**
 * For a change of which one can see whether it is done. Gives nothing where nobody can tell, as others may have done it.
 * `answer` is as in `addsTo`.
 */
export function seenBy<Answer = never>(isDone: () => Promise<boolean | undefined>, answer?: () => Answer) {
  const rows = async () => {
    // A refusal tells nothing of it.
    const done = await isDone().catch(error => (isRefusal(error) ? undefined : Promise.reject(error)))
    return done === false ? [] : [done]
  }
  const again: Trace<Answer> = { rows, isIt: Boolean, before: [], answer }
  return { again }
}

/** For `seenBy`, where a record is missing: an answer that holds nothing at all doesn't tell that it has gone. */
export const goneFrom = (rows: unknown[]) => rows.length > 0 || undefined

declare global {
  interface SessionVars {
    /** What had no clear answer yet, for the user who sends it once more. */
    unanswered: Map<string, FirstTry>
    /** The last lists that were read since the app has changed something. */
    knownLists?: Map<string, { reply: unknown; at: number }>
  }
}

/** A list on show tells what was there before a change. Gives what keeps a reply, unless something changes meanwhile. */
export function keeper(name: string) {
  if (!user) return
  sessionVars.knownLists ??= new Map()
  const lists = sessionVars.knownLists
  return (reply: unknown) => {
    lists.delete(name)
    lists.set(name, { reply, at: Date.now() })
    if (lists.size > 20) lists.delete(lists.keys().next().value!)
  }
}

/** Meanwhile others, or another window, may have changed an older one. */
const freshness = 30_000

export function knownList(name: string) {
  const known = sessionVars.knownLists?.get(name)
  return known && Date.now() - known.at < freshness ? known.reply : undefined
}

/** The app changes something: what it has read is of before. */
export function forgetLists() {
  sessionVars.knownLists = undefined
}

/** One request, from its first try until its end is known. This is one that changes nothing. */
export class Asking {
  /** It may have done its work although no clear answer came. */
  isUnclear = false
  /** Set once it is known that it has done its work though its answer got lost. */
  arrived?: { answer?: unknown }

  /** Whether another try was refused because the first one has done it. */
  isDone(_refusal: string) {
    return false
  }

  /** It is clear what has become of it. */
  end<Answer>(answer: Answer) {
    return answer
  }

  /** Sends it by `attempt`, and finds out what has become of it where no clear answer comes. Gives no reply once it has `arrived`. */
  send<Reply>(attempt: () => Promise<Reply>, _isBeside: boolean): Promise<Reply | undefined> {
    return attempt()
  }
}

type Kind = new (again?: Again, name?: () => string) => Asking

let Current: Kind = Asking

/** `name` tells it from all others: its key, then what it sends. */
export const startAsking = (again?: Again, name?: () => string) => new Current(again, name)

/** The login page only reads: what a change needs comes with the code that signs a user in. */
export function careForChanges(Change: Kind) {
  Current = Change
}
