import { html, type TemplateResult } from 'lit'
import { repeat } from 'lit/directives/repeat.js'

/** Fills whole rows of a grid with two, three or four columns. */
const partSize = 12

interface Look<T> {
  /** Names a row across changes. */
  keyOf?: (item: T) => unknown
  className?: string
}

/** A list that may be long: its rows stand in parts, and a part out of sight costs nothing. */
export function longList<T>(
  rows: readonly T[],
  row: (item: T, index: number) => TemplateResult,
  { keyOf = () => undefined, className = 'list-group' }: Look<T> = {},
): TemplateResult {
  const starts = Array.from({ length: Math.ceil(rows.length / partSize) }, (_, part) => part * partSize)
  const part = (start: number) => {
    const own = rows.slice(start, start + partSize)
    return html`<div class=${className} style="--rows: ${own.length}">
      ${repeat(
        own,
        (item, index) => keyOf(item) ?? index,
        (item, index) => row(item, start + index),
      )}
    </div>`
  }
  return html`<div class="long-list">${starts.map(part)}</div>`
}
