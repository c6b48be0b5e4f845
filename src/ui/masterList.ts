import { html, type TemplateResult } from 'lit'
import { asSearched } from '#base/plainText'
import { t } from '#base/translate'
import { aborted } from '#server/errors'
import { dictionary, list, map, named, type Reader, record, text } from '#server/read'
import type { Following } from './following'
import { type Search, searchField } from './searchList'
import { failedLine } from './states'

/** An entry of one of the servers' master lists: its id and its name. */
export interface Master {
  value: string
  label: string
  /** Every value of its record, as searches compare it. */
  searched?: string[]
}

/** What a search looks at in a master's record. */
export const searchedIn = map(dictionary(text), row => Object.values(row).map(asSearched))

/** Reads a master list whose records hold the id and the name under these names, or as `id` and `description`. */
export function masters(id: string, name: string): Reader<Master[]> {
  const entry = record({ value: named([id, 'id'], text), label: named([name, 'description'], text) })
  const all = list(row => ({ ...entry(row), searched: searchedIn(row) }))
  return map(all, entries => entries.filter(({ value, label }) => value && label))
}

/** The entries that hold the text in any of their values, in the list's order. */
export function filterMasters<T extends Master>(entries: T[], typed: string) {
  const wanted = asSearched(typed)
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
  source: Pick<Following<never, T[]>, 'answer' | 'error' | 'load' | 'reason'>,
  { limit, ...options }: MasterField<T>,
): TemplateResult {
  const choices = async (typed: string) => {
    const entries = await source.answer({ isUnseen: true })
    // The line below the field tells of it.
    if (source.error) throw aborted()
    return filterMasters(entries ?? [], typed).slice(0, limit)
  }
  const noMatch = options.noMatch ?? (source.reason ? t(source.reason) : undefined)
  return html`${searchField({ ...options, noMatch, choices, leastLength: 0, delay: 0 })}
  ${failedLine(source, `${options.label}: ${t('The list did not load')}`)}`
}
