import { html, type TemplateResult } from 'lit'
import { repeat } from 'lit/directives/repeat.js'

/** Fills whole rows of a grid with two, three or four columns. */
const partSize = 12

interface Look<T> {
  /** Names a row across changes; a record that stays the same does so by itself. */
  keyOf?: (item: T) => unknown
  className?: string
  /** How many rows have come before the first one since the list began: the others stay in their parts. */
  lead?: number
}

/** A list that may be long: its rows stand in parts, and a part out of sight costs nothing. */
export function longList<T>(
  rows: readonly T[],
  row: (item: T, index: number) => TemplateResult,
  { keyOf = () => undefined, className = 'list-group', lead = 0 }: Look<T> = {},
): TemplateResult {
  const first = Math.max(1, partSize + lead)
  const others = Math.ceil((rows.length - first) / partSize)
  const starts = Array.from({ length: Math.max(0, others) }, (_, part) => first + part * partSize)
  if (rows.length) starts.unshift(0)
  const part = (start: number) => {
    const own = rows.slice(start, start ? start + partSize : first)
    return html`<div class=${className} style="--rows: ${own.length}">
      ${repeat(
        own,
        (item, index) => keyOf(item) ?? (item instanceof Object ? item : index),
        (item, index) => row(item, start + index),
      )}
    </div>`
  }
  return html`<div class="long-list">${starts.map(part)}</div>`
}
