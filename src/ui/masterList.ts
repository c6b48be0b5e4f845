import { html, type TemplateResult } from 'lit'
import { t } from '#base/translate'
import { dictionary, list, map, named, type Reader, record, text } from '#server/read'
import type { Following } from './following'
import { type Search, searchField } from './searchList'
import { failedLine } from './states'

/** An entry of one of the servers' master lists: its id and its name. */
export interface Master {
  value: string
  label: string
  /** Every value of its record, in small letters. */
  searched?: string[]
}

/** What a search looks at in a master's record. */
export const searchedIn = map(dictionary(text), row => Object.values(row).map(value => value.toLowerCase()))

/** For a record whose name may stand under any other: the first text that reads like one. */
const nameIn = map(
  dictionary(text),
  row => Object.values(row).find(value => /^[A-Z][a-z]+([^A-Za-z][A-Za-z]*)*$/.test(value)) ?? '',
)

/** Gives a record that lacks the field `from` the name that stands under another. One that is left blank stays blank. */
export function withName<N extends string, T extends Record<N, string>>(
  name: N,
  reader: Reader<T>,
  from: string = name,
): Reader<T> {
  const field = record({ isThere: named(from, value => value !== undefined) })
  return row => (field(row).isThere ? reader(row) : { ...reader(row), [name]: nameIn(row) })
}

/** Reads a master list whose records hold the id and the name under these names, or the name under another. */
export function masters(id: string, name: string): Reader<Master[]> {
  const entry = withName('label', record({ value: named(id, text), label: named(name, text) }), name)
  const all = list(row => ({ ...entry(row), searched: searchedIn(row) }))
  return map(all, entries => entries.filter(({ value, label }) => value && label))
}

/** The entries that hold the text in any of their values, in the list's order. */
export function filterMasters<T extends Master>(entries: T[], typed: string) {
  const wanted = typed.toLowerCase()
  return entries.filter(({ searched }) => searched?.some(value => value.includes(wanted)))
}

interface MasterField<T extends Master> extends Omit<Search<T>, 'choices'> {
  value: T | undefined
  onChange: (entry: T | undefined) => void
  /** The most entries that are offered at once. */
  limit?: number
}

/** A field for one entry of a master list, which is searched by typing. A list that didn't come can be asked for again. */
export function masterField<T extends Master>(
  source: Pick<Following<never, T[]>, 'answer' | 'error' | 'load'>,
  { limit, ...options }: MasterField<T>,
): TemplateResult {
  const choices = async (typed: string) => {
    const entries = await source.answer()
    if (source.error) throw source.error
    return filterMasters(entries ?? [], typed).slice(0, limit)
  }
  return html`${searchField({ ...options, choices, leastLength: 0, delay: 0 })}
  ${failedLine(source, `${options.label}: ${t('The list did not load')}`)}`
}
