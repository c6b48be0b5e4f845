import { html, noChange, type TemplateResult } from 'lit'
import { AsyncDirective, directive } from 'lit/async-directive.js'
import type { ChildPart } from 'lit/directive.js'
import { type Ref, ref } from 'lit/directives/ref.js'
import { repeat } from 'lit/directives/repeat.js'
import { keepFocus } from '#frame/focus'

/** Fills whole rows of a grid with two, three or four columns. */
const partSize = 12

/** So many are drawn with the page, wherever they stand. */
const firstParts = 4

/** What a quick scroll reaches before it could be drawn. */
const margin = '1500px'

const partIn = new WeakMap<Element, LatePart>()

const inSight = new IntersectionObserver(
  changes => {
    for (const { target, isIntersecting } of changes) partIn.get(target)?.see(isIntersecting)
  },
  // The second one is for what scrolls within a popup.
  { rootMargin: margin, scrollMargin: margin } as IntersectionObserverInit,
)

/** Those that were never drawn, which come when there is time for it. */
const waiting = new Set<LatePart>()

function drawWaiting() {
  const end = performance.now() + 5
  try {
    for (const part of waiting) {
      part.draw()
      if (performance.now() > end) break
    }
  } finally {
    if (waiting.size) setTimeout(drawWaiting, 20)
  }
}

/** Rows that hold up nothing: they are drawn with the others only while they are near, and else once they come there. */
class LatePart extends AsyncDirective {
  #place?: Element
  #rows?: () => unknown
  #isNear = false
  #isOfNow = false

  /** What comes at the end while the user reads there is near. */
  render(_rows: () => unknown, _isLast: boolean): unknown {
    return noChange
  }

  override update(part: ChildPart, [rows, isLast]: [() => unknown, boolean]) {
    this.#rows = rows
    if (!this.#place) {
      this.#place = part.parentNode as Element
      partIn.set(this.#place, this)
      inSight.observe(this.#place)
      this.#isNear = isLast
      if (!waiting.size) setTimeout(drawWaiting, 20)
      waiting.add(this)
    }
    this.#isOfNow = this.#isNear
    if (!this.#isNear) return noChange
    waiting.delete(this)
    return rows()
  }

  draw() {
    waiting.delete(this)
    this.#isOfNow = true
    keepFocus(() => this.setValue(this.#rows!()))
  }

  see(isNear: boolean) {
    this.#isNear = isNear
    if (isNear && !this.#isOfNow) this.draw()
  }

  override disconnected() {
    waiting.delete(this)
    inSight.unobserve(this.#place!)
  }

  override reconnected() {
    inSight.observe(this.#place!)
  }
}

const late = directive(LatePart)

/** The rows in sight, and a screen more each way: the index of the first, and of what follows the last. */
export function rowsNear(list: Element) {
  let end = 0
  let from = Number.POSITIVE_INFINITY
  let to = 0
  for (const part of list.children) {
    const start = end
    end += Number((part as HTMLElement).style.getPropertyValue('--rows'))
    const { top, bottom } = part.getBoundingClientRect()
    if (bottom < -innerHeight || top > 2 * innerHeight) continue
    from = Math.min(from, start)
    to = end
  }
  return { from, to }
}

interface Look<T> {
  /** Names a row across changes; a record that stays the same does so by itself. */
  keyOf?: (item: T) => unknown
  className?: string
  /** How many rows have come before the first one since the list began: the others stay in their parts. */
  lead?: number
  /** Refers to the list, for `rowsNear`. */
  place?: Ref
}

/** A list that may be long: its rows stand in parts, and a part out of sight costs nothing. */
export function longList<T>(
  rows: readonly T[],
  row: (item: T, index: number) => TemplateResult,
  { keyOf = () => undefined, className = 'list-group', lead = 0, place }: Look<T> = {},
): TemplateResult {
  const first = Math.max(1, partSize + lead)
  const others = Math.ceil((rows.length - first) / partSize)
  const starts = Array.from({ length: Math.max(0, others) }, (_, part) => first + part * partSize)
  if (rows.length) starts.unshift(0)
  const part = (start: number, index: number) => {
    const own = rows.slice(start, start ? start + partSize : first)
    // In a template of its own the rows stay the same ones, also where they are left alone for a while.
    const drawn = () =>
      html`${repeat(
        own,
        (item, index) => keyOf(item) ?? (item instanceof Object ? item : index),
        (item, index) => row(item, start + index),
      )}`
    return html`<div class=${className} style="--rows: ${own.length}">
      ${index < firstParts ? drawn() : late(drawn, index === starts.length - 1)}
    </div>`
  }
  return html`<div class="long-list" ${ref(place)}>${starts.map(part)}</div>`
}

/** Leads to the last row, which may not have been drawn yet. */
export function showLast(list: Element) {
  const part = list.lastElementChild
  if (part) partIn.get(part)?.draw()
  part?.lastElementChild?.scrollIntoView({ block: 'nearest' })
}
