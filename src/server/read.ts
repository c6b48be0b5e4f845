/**
 * Makes what a screen needs of whatever a server sent. It never throws.
 * `Wanted` is for the compiler alone: the names that it reads, which the demo company has to answer.
 */
export type Reader<T, Wanted = unknown> = ((value: unknown) => T) & { wanted?: Wanted }
export type Read<R> = R extends Reader<infer T> ? T : never

export const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value)

const isMissing = (value: unknown) => value === undefined || value === null || value === ''

/** '' for null, "4" for 4. Half an emoji, as a server's cut leaves it, is shown so anyway, and would break any address. */
export const text: Reader<string> = value =>
  value === undefined || typeof value === 'object' ? '' : String(value).replace(/\p{Surrogate}/gu, '\ufffd')

export type Id = string | number

/** A name that is only shown: "Health & Safety", also where a server writes it as HTML. */
export const shownText: Reader<string> = value => {
  const name = text(value)
  if (!/&#?\w+;/.test(name)) return name
  const { body } = new DOMParser().parseFromString(name.replaceAll('<', '&lt;'), 'text/html')
  return body.textContent
}

/** Names a record, and goes back as it came: 12 stays 12 and "12" stays "12". '' where it is missing. */
export const id: Reader<Id> = value => (typeof value === 'number' ? value : text(value))

/** The same where 0 says that there is none, as a number or a text; a missing one is 0 too. */
export const idOrZero: Reader<Id> = value => (Number(text(value)) === 0 ? 0 : id(value))

/** Whether two ids name the same record, however each of them came: 4 and "4" do. A missing one names nothing. */
export const isSameId = (one: unknown, other: unknown) => !!text(one) && text(one) === text(other)

/** The id as the server gave it, for one that a form hands back as a text. The choices of a field do as well as their ids. */
export const asGiven = (entered: Id, given: readonly (Id | { value: Id })[] = []): Id =>
  given.map(one => (typeof one === 'object' ? one.value : one)).find(one => isSameId(one, entered)) ?? entered

/** 4 for "4"; what is missing or no number stays missing. Money has its own reader. */
export const number: Reader<number | undefined> = value => {
  const found = Number(text(value).trim() || Number.NaN)
  return Number.isFinite(found) ? found : undefined
}

/** A number of things: 0 where it is missing. */
export const count: Reader<number> = value => number(value) ?? 0

/** True for true, 1, "Y", "Yes" and "True". */
export const yes: Reader<boolean> = value => /^(true|1|y|yes)$/i.test(text(value).trim())

/** For what goes back to the server as it came. */
export const asIs: Reader<unknown> = value => value

/** For a reply that only says that it is good. */
export const unread: Reader<void> = () => {}

const lengths = new WeakMap<readonly unknown[], number>()

function outOf<T>(length: number, rows: T[]) {
  if (rows.length < length) lengths.set(rows, length)
  return rows
}

/** How many rows the server sent for this list, with those that its reader left out. */
const sentCount = (rows: readonly unknown[]) => lengths.get(rows) ?? rows.length

/** Whether another page may follow. One without a single row to show is the last, however many were sent. */
export const isFullPage = (rows: readonly unknown[], size: number) =>
  rows.length > 0 && sentCount(rows) >= size

/** The wanted row of all pages. They end with a short one, or where a server gives the same one again. */
export async function findInPages<T>(
  fetch: (page: number) => Promise<T[]>,
  size: number,
  isWanted: (row: T) => boolean,
) {
  let last = ''
  for (let page = 1; ; page++) {
    const rows = await fetch(page)
    const found = rows.find(isWanted)
    const text = JSON.stringify(rows)
    if (found || !isFullPage(rows, size) || text === last) return found
    last = text
  }
}

/** [] for anything but a list; entries that are null are left out. */
export const list =
  <T, Wanted>(entry: Reader<T, Wanted>): Reader<T[], Wanted[]> =>
  value =>
    Array.isArray(value)
      ? outOf(
          value.length,
          value.filter(one => one !== null).map(one => entry(one)),
        )
      : []

/** A list without the rows that lack what makes them one: a holiday without its day. */
export const rowsWith =
  <Name extends string, T extends Record<Name, unknown>, Wanted>(
    name: Name,
    row: Reader<T, Wanted>,
  ): Reader<(T & { [N in Name]: NonNullable<T[N]> })[], Wanted[]> =>
  value => {
    const all = list(row)(value)
    return outOf(
      sentCount(all),
      all.filter((one): one is T & { [N in Name]: NonNullable<T[N]> } => !isMissing(one[name])),
    )
  }

/** Undefined, in place of an empty text or record, where the value is missing. */
export const optional =
  <T, Wanted>(reader: Reader<T, Wanted>): Reader<T | undefined, Wanted> =>
  value =>
    isMissing(value) ? undefined : reader(value)

/** The one row of a table, or the record that stands in the table's place. */
export const first =
  <T, Wanted>(row: Reader<T, Wanted>): Reader<T | undefined, Wanted | Wanted[]> =>
  value =>
    optional(row)(Array.isArray(value) ? value[0] : isRecord(value) ? value : undefined)

/** One of these words, in whatever case it comes. */
export const oneOf =
  <const Word extends string>(...words: Word[]): Reader<Word | undefined> =>
  value =>
    words.find(word => word.toLowerCase() === text(value).trim().toLowerCase())

/** A text that screens compare with these words: one of them, in whatever case it comes, or else the text as it came. */
export const known = (...words: string[]): Reader<string> => {
  const word = oneOf(...words)
  return value => word(value) ?? text(value)
}

/** A value that may come as a JSON text. */
export const json =
  <T, Wanted>(reader: Reader<T, Wanted>): Reader<T, Wanted> =>
  value => {
    try {
      return reader(typeof value === 'string' ? JSON.parse(value) : value)
    } catch {
      return reader(undefined)
    }
  }

/** What a reader gives, made into something else. */
export const map = <T, Made, Wanted>(
  reader: Reader<T, Wanted>,
  make: (read: T) => Made,
): Reader<Made, Wanted> =>
  Object.assign((value: unknown) => make(reader(value)), 'isWhole' in reader && { isWhole: true })

type Field = Reader<unknown> & { names?: string[] }
export type Fields = Record<string, Field>
export type RecordOf<F extends Fields> = { [Name in keyof F]: Read<F[Name]> }

/** A field that may come under several names is wanted under none of them, but what it holds is. */
type NamesOf<F, Name> = F extends { called?: infer Own } ? (unknown extends Own ? Name : Own) : Name
type WantedBy<F extends Fields> = {
  [Name in keyof F as Extract<NamesOf<F[Name], Name>, string>]: F[Name]['wanted'] | null
} & {
  [Name in keyof F as Extract<NamesOf<F[Name], Name>, string[]>[number]]?: F[Name]['wanted'] | null
}

/** A field of a record that the server calls otherwise; the first name that has a value counts. */
export const named = <T, Wanted, const Names extends string | string[]>(
  names: Names,
  reader: Reader<T, Wanted>,
): Reader<T, Wanted> & { called?: Names } =>
  Object.assign((value: unknown) => reader(value), { names: [names].flat() })

function fieldOf(row: Record<string, unknown>, name: string) {
  if (name in row) return row[name]
  const small = name.toLowerCase()
  // The length tells most of them apart at once: a reply has many rows.
  const found = Object.keys(row).find(own => own.length === name.length && own.toLowerCase() === small)
  return found === undefined ? undefined : row[found]
}

/** These fields and no others, found in any case. */
export function record<F extends Fields>(fields: F): Reader<RecordOf<F>, WantedBy<F>> {
  const entries = Object.entries(fields).map(([name, field]) => ({
    name,
    field,
    names: field.names ?? [name],
  }))
  return value => {
    const row = isRecord(value) ? value : {}
    const read: Record<string, unknown> = {}
    // Written for speed: a reply may have thousands of rows.
    for (const { name, field, names } of entries) {
      let found = fieldOf(row, names[0]!)
      for (let next = 1; isMissing(found) && next < names.length; next++) found = fieldOf(row, names[next]!)
      read[name] = field(isMissing(found) ? fieldOf(row, names[0]!) : found)
    }
    return read as RecordOf<F>
  }
}

/** What one field of a record holds, in the record's place. */
export const inside =
  <Name extends string, T, Wanted>(
    name: Name,
    reader: Reader<T, Wanted>,
  ): Reader<T, { [Own in Name]: Wanted | null }> =>
  value =>
    reader(isRecord(value) ? fieldOf(value, name) : undefined)

/** A record whose names are data: each of its values. */
export const dictionary =
  <T, Wanted>(entry: Reader<T, Wanted>): Reader<Record<string, T>, Record<string, Wanted>> =>
  value =>
    Object.fromEntries(Object.entries(isRecord(value) ? value : {}).map(([name, one]) => [name, entry(one)]))

/** Two readers of one record. */
export const both =
  <One extends object, Other extends object, OneWanted, OtherWanted>(
    one: Reader<One, OneWanted>,
    other: Reader<Other, OtherWanted>,
  ): Reader<One & Other, OneWanted & OtherWanted> =>
  value => ({ ...one(value), ...other(value) })

/** A record that goes back to the server: the whole of it stays in `asCame`. */
export const keeping = <T extends object, Wanted>(reader: Reader<T, Wanted>) =>
  both(reader, value => ({ asCame: isRecord(value) ? value : {} }))

const told = record({ message: text, data: asIs })

/** What a reply says to the user, wherever it says it. */
export const messageOf: Reader<string> = value => {
  const { message, data } = told(value)
  return message || (typeof data === 'string' ? data : told(data).message)
}

/** The same of what went well, for a screen with words of its own: "Success" alone says nothing. */
export const newsOf: Reader<string> = value => messageOf(value).replace(/^success$/i, '')

type DataIn<Wanted> = Wanted extends { data: infer Data } ? Data : unknown

/** Hands a micro-service's whole reply to the reader, in place of its `data`. */
export const whole = <T, Wanted>(reader: Reader<T, Wanted>): Reader<T, DataIn<Wanted>> =>
  Object.assign((value: unknown) => reader(value), { isWhole: true })

/** A micro-service's `data` with what stands beside it. */
export const reply = <T, Wanted>(data: Reader<T, Wanted>) =>
  whole(both(record({ code: count, totalCount: number, data }), value => ({ message: messageOf(value) })))

/** For a change that a micro-service may refuse within a good reply. */
export const outcome = map(reply(unread), ({ code, message }) => ({ isSaved: code === 1, message }))

/** Its server writes them by itself. */
const coded: Reader<{ Code: number; Message: string }> = record({ Code: count, Message: text })

/** The core web service's tables with its `Code` and `Message`. */
export const coreReply = <F extends Fields>(tables: F) => both(coded, record(tables))
