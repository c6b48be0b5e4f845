import './longList.scss'
import { html, noChange, type TemplateResult } from 'lit'
import { AsyncDirective, directive } from 'lit/async-directive.js'
import type { ChildPart } from 'lit/directive.js'
import { type Ref, ref } from 'lit/directives/ref.js'
import { repeat } from 'lit/directives/repeat.js'
import { keepFocus } from '#frame/focus'
import { layer } from '#frame/layers'
import type { AnyView } from '#frame/view'
import { rowsRead } from './renewal'

/** Fills whole rows of a grid with two, three or four columns. */
const partSize = 12

/** Cards are tall, and a part that comes into sight is laid out whole. The first one is there from the beginning. */
const laterSize = (className: string) => (className === 'stack' ? 3 : partSize)

/** So many rows of a new list are drawn with the page, wherever they stand. */
export const newRows = 48

/** What a quick scroll reaches before it could be drawn. */
const margin = '1500px'

/** Of a part in sight, which would be short for a moment where its rows are others. */
const firstRows = 6

/** Ms of drawing between two frames: what is drawn has to be laid out and painted, too, and each frame costs its own time. */
const turn = { busy: 5, calm: 40 }

/** Rows far from sight are drawn once nobody has done anything for so many ms, and no list has come. */
const rest = 150
let busyAt = -rest
for (const sign of ['scroll', 'pointerdown', 'keydown'])
  addEventListener(sign, () => (busyAt = performance.now()), { capture: true, passive: true })

const partIn = new WeakMap<Element, LatePart>()

const observer = (note: 'isNear' | 'isSeen', options?: IntersectionObserverInit) =>
  new IntersectionObserver(changes => {
    for (const { target, isIntersecting } of changes) partIn.get(target)?.see(note, isIntersecting)
  }, options)

const seen = observer('isSeen')
// The second one is for what scrolls within a popup.
const near = observer('isNear', { rootMargin: margin, scrollMargin: margin } as IntersectionObserverInit)

/** Those with rows that were never drawn, or that are near and have changed. */
const waiting = new Set<LatePart>()

let isDue = false

/** A list has just been drawn with more rows, which is enough for one frame. */
let isLonger = false

function drawLater() {
  if (!waiting.size) isLonger = false
  if (isDue || !waiting.size) return
  isDue = true
  requestAnimationFrame(() => (isLonger ? requestAnimationFrame(drawWaiting) : drawWaiting()))
}

/** A few rows for each frame, those in sight first. */
function drawWaiting() {
  isDue = false
  isLonger = false
  const start = performance.now()
  const isCalm = start - busyAt > rest
  const end = start + (isCalm ? turn.calm : turn.busy)
  const parts = [...waiting].filter(({ rank }) => rank || isCalm).sort((a, b) => b.rank - a.rank)
  try {
    keepFocus(() => {
      for (const part of parts) {
        try {
          part.draw(end)
        } catch (error) {
          part.fail(error)
        }
        if (performance.now() > end) break
      }
    })
  } finally {
    drawLater()
  }
}

interface Rows {
  keys: unknown[]
  /** Draws the first `to` rows; those before `from` are as they should be. */
  draw: (from: number, to: number) => unknown
  /** How many rows stand in the parts before. */
  start: number
}

/** The parts of a list are drawn in their order: the first one tells whether the others are new because the list is. */
let isNewList = false

/** Rows that hold up nothing: only those in sight are drawn with the others around them. */
class LatePart extends AsyncDirective {
  isNear = true
  isSeen = false
  #place?: HTMLElement
  #view?: AnyView
  #failure?: { error: unknown }
  #rows!: Rows
  /** The rows that stand there, by their keys. */
  #drawn: unknown[] = []
  /** How many of them are as they should be. */
  #done = 0

  get rank() {
    return Number(this.isSeen) + Number(this.isNear)
  }

  render(_rows: Rows): unknown {
    return noChange
  }

  override update(part: ChildPart, [rows]: [Rows]) {
    if (this.#failure) throw this.#failure.error
    this.#view = part.options?.host as AnyView
    this.#rows = rows
    this.#done = 0
    if (!rows.start) isNewList = !this.#place
    if (!this.#place) {
      isLonger = true
      busyAt = performance.now()
      this.#place = part.parentNode as HTMLElement
      partIn.set(this.#place, this)
      this.reconnected()
      this.isSeen = isNewList && rows.start < newRows
      if (this.isSeen) return this.#upTo(rows.keys.length)
    }
    const known = this.#known
    const { length } = this.#drawn
    // What comes above the rows there takes its room at once, and others that of a row that has gone.
    if (this.isSeen || known > length) {
      const count = known ? Math.max(known, length) : length && firstRows
      return this.#upTo(Math.min(count, rows.keys.length))
    }
    this.#settle()
    return noChange
  }

  /** How many rows have to be drawn for those that stand there to stay. */
  get #known() {
    return this.#rows.keys.findLastIndex(key => this.#drawn.includes(key)) + 1
  }

  #upTo(count: number) {
    const { keys, draw } = this.#rows
    const rows = draw(this.#done, count)
    this.#drawn = keys.slice(0, count)
    this.#done = count
    this.#settle()
    return rows
  }

  #settle() {
    const { length } = this.#rows.keys
    const isWhole = this.#drawn.length >= length
    this.#place!.toggleAttribute('data-late', !isWhole)
    if (this.#done < length && (this.isNear || !isWhole)) waiting.add(this)
    else waiting.delete(this)
    drawLater()
  }

  draw(end = Number.POSITIVE_INFINITY) {
    const { length } = this.#rows.keys
    // Nobody knows what a row costs before the first one: each step may be twice as long.
    do this.setValue(this.#upTo(Math.min(length, Math.max(1, 2 * this.#done, this.#done ? 0 : this.#known))))
    while (this.#done < length && performance.now() < end)
  }

  /** What a row begins with: its own element has no box. */
  #start(index: number) {
    return this.#place!.children[index]?.firstElementChild ?? undefined
  }

  get inSight() {
    if (!this.isSeen) return []
    return this.#drawn.filter((_, index) => {
      const { top, bottom } = this.#start(index)?.getBoundingClientRect() ?? { top: 0, bottom: 0 }
      return bottom > 0 && top < innerHeight
    })
  }

  /** Draws a row that is in this part. */
  find(key: unknown) {
    const index = this.#rows.keys.indexOf(key)
    if (index < 0) return undefined
    if (this.#drawn[index] !== key) this.draw()
    return this.#start(index)
  }

  /** Its view is drawn once more, and shows the failed state as for any row. */
  fail(error: unknown) {
    waiting.delete(this)
    this.#failure = { error }
    this.#view?.requestUpdate()
  }

  see(note: 'isNear' | 'isSeen', isIt: boolean) {
    this[note] = isIt
    if (note === 'isNear') {
      // With each frame the browser works out where each one that is observed stands.
      seen[isIt ? 'observe' : 'unobserve'](this.#place!)
      this.isSeen &&= isIt
    }
    this.#settle()
  }

  override disconnected() {
    waiting.delete(this)
    for (const observer of [near, seen]) observer.unobserve(this.#place!)
  }

  override reconnected() {
    near.observe(this.#place!)
  }
}

const late = directive(LatePart)

const partsOf = (list: Element) => [...list.children].map(part => partIn.get(part)!)

rowsRead.listen(rows => {
  for (const list of layer('bodyHeightRegion').querySelectorAll('.long-list'))
    for (const key of partsOf(list).flatMap(part => part.inSight))
      rows.push(() => {
        for (const part of partsOf(list)) {
          const row = part.find(key)
          if (row) return row
          // What is drawn above it later would move it.
          if (part.isNear && waiting.has(part)) part.draw()
        }
      })
})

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
  /** For headings that stay in sight over the rows below them: a part begins with each of these rows. */
  isHeaded?: (item: T, before?: T) => boolean
}

/** A list that may be long: its rows stand in parts, and a part out of sight costs nothing. */
export function longList<T>(
  rows: readonly T[],
  row: (item: T, index: number) => TemplateResult,
  { keyOf = () => undefined, className = 'list-group', lead = 0, place, isHeaded }: Look<T> = {},
): TemplateResult {
  const first = Math.max(1, partSize + lead)
  const size = laterSize(className)
  const isStart = (index: number) =>
    !index ||
    (isHeaded
      ? index > lead && isHeaded(rows[index]!, rows[index - 1])
      : index >= first && !((index - first) % size))
  const starts = [...rows.keys()].filter(isStart)
  const part = (start: number, index: number) => {
    const own = rows.slice(start, starts[index + 1])
    const keys = own.map((item, index) => keyOf(item) ?? (item instanceof Object ? item : index))
    const draw = (from: number, to: number) =>
      html`${repeat(
        own.slice(0, to),
        (_, index) => keys[index],
        (item, index) =>
          index < from ? noChange : html`<div role="listitem">${row(item, start + index)}</div>`,
      )}`
    return html`<div class=${className} style="--rows: ${own.length}">
      ${late({ keys, draw, start })}
    </div>`
  }
  return html`<div class="long-list" role="list" ${ref(place)}>${starts.map(part)}</div>`
}

/** Draws a row now, wherever it stands. */
export function drawRow(list: Element, index: number) {
  let end = 0
  for (const part of list.children) {
    end += Number((part as HTMLElement).style.getPropertyValue('--rows'))
    if (index < end) return partIn.get(part)?.draw()
  }
}

/** Leads to the last row, which may not have been drawn yet. */
export function showLast(list: Element) {
  for (const part of [...list.children].reverse()) {
    partIn.get(part)?.draw()
    // What is drawn above the last row later would move it.
    if (list.getBoundingClientRect().bottom - part.getBoundingClientRect().top > innerHeight) break
  }
  list.lastElementChild?.lastElementChild?.lastElementChild?.scrollIntoView({ block: 'nearest' })
}
