import type { Trace } from './again'
import type { Asker, Heard } from './asker'
import { isRefusal } from './errors'
import { isRecord } from './read'
import { reasonIn, withReason } from './reason'

/** Nobody has longer lists of their own. */
const mostPages = 30

/** The longest list in a reply, however deep it stands. */
function rowsIn(reply: unknown): Record<string, unknown>[] {
  if (Array.isArray(reply)) return reply
  const lists = isRecord(reply) ? Object.values(reply).map(rowsIn) : []
  return lists.sort((one, other) => other.length - one.length)[0] ?? []
}

/** Whether another page of the list may follow. */
function isFullPage({ call: { query, body }, reply }: Heard) {
  const sent = Object.entries({ ...query, ...(isRecord(body) ? body : {}) })
  const size = Number(sent.find(([name]) => /^(pageSize|perPage)$/i.test(name))?.[1])
  return size > 0 && rowsIn(reply).length >= size
}

/** Their ids tell it, or another number that is lower in each row than in the one above. */
function isNewestFirst({ reply }: Heard) {
  const rows = rowsIn(reply)
  const falls = (name: string) =>
    rows.every((row, at) => !at || Number(row[name]) < Number(rows[at - 1]![name]))
  return Object.keys(rows[0] ?? {}).some(falls)
}

/**
 * What stands there. Some servers refuse a list that holds nothing; one that is refused or empty for a reason of its own
 * tells nothing.
 */
async function readPage({ rows }: Trace<unknown>, asker: Partial<Asker>) {
  const { answer, reason } = withReason(rows, true, asker)
  const found = await answer.catch(error =>
    isRefusal(error) && !reasonIn(error.told) ? [] : Promise.reject(error),
  )
  return found.length || !reason() ? found : undefined
}

interface Reading {
  mayRecall?: boolean
  /** Hears how its first page was asked for. */
  hear?: (heard: Heard) => void
  /** What is new there may stand on any page. Found out where nobody has told. */
  isLong?: boolean
}

/** Where a change shows: the first page of a list that begins with the newest, else all of it. */
export async function readList(trace: Trace<unknown>, { mayRecall, hear, isLong }: Reading = {}) {
  const heard: Heard[] = []
  const first = await readPage(trace, {
    mayRecall,
    hear(one) {
      heard.push(one)
      hear?.(one)
    },
  })
  // One row of a full page was looked up there.
  const [list] = heard.length === 1 && first && first.length > 1 ? heard : []
  isLong ??= !!list && isFullPage(list) && !isNewestFirst(list)
  if (!isLong || !first) return { rows: first, isLong }
  const rows = [...first]
  for (let last = list, pagesOn = 1; last && isFullPage(last); pagesOn++) {
    let next: Heard | undefined
    const more = await readPage(trace, {
      mayRecall,
      pagesOn,
      hear(one) {
        next = one
      },
    })
    // Some servers give the last page again.
    if (JSON.stringify(next?.reply) === JSON.stringify(last.reply)) break
    if (!more || pagesOn > mostPages) return { isLong }
    rows.push(...more)
    last = next
  }
  return { rows, isLong }
}
