import type { ReactiveController } from 'lit'
import { html, nothing, type TemplateResult } from 'lit'
import { createRef, ref } from 'lit/directives/ref.js'
import { whenNetworkIsBack } from '#base/networkBack'
import { after } from '#base/scope'
import { t } from '#base/translate'
import { keptHere } from '#frame/scrollPlace'
import type { AnyView } from '#frame/view'
import { isAborted, isNone } from '#server/errors'
import { isFullPage } from '#server/read'
import { reasonIn, withReason } from '#server/reason'
import { pagesHolding, withNewPages, withPage } from './listPages'
import { drawRow, longList, rowsNear } from './longList'
import {
  type AskedAt,
  askedNow,
  drawInPlace,
  isAtWork,
  isFresh,
  keepOfNow,
  leadOf,
  merged,
  watchRecords,
} from './renewal'
import { type Empty, explained, failedState, isAway, letSettle, loadingRows, withOthers } from './states'

/** Rows, or rows with the number of all that there are. */
export type Page<T> = T[] | { data: T[]; totalCount?: number } | null | undefined

const rowsOf = <T>(page: Page<T>) => (Array.isArray(page) ? page : (page?.data ?? []))

const countIn = <T>(page: Page<T>) => (Array.isArray(page) ? undefined : page?.totalCount)

/** The rows on show, as they are now. */
interface Shown<T> {
  rows: T[]
  hasMore: boolean
  totalCount?: number
  /** How many rows each page has, and the pages that are as they were: those out of sight. */
  sizes?: number[]
  old?: number[]
  /** What they answer. */
  asked?: string
}

/** How many lists a view has made: each is known by its number. */
const lists = new WeakMap<AnyView, number>()

export interface Paging<T> {
  size?: number
  /** The number of the first page. */
  first?: number
  /** Gets the rows on show anew, where `fetch` goes by them and not by the number of the page. */
  anew?: () => Promise<Shown<T>>
  /** As in `Fetched`. */
  isAddedTo?: boolean
}

/** A long list that comes page by page while its end is in view. */
export class Paged<T> implements ReactiveController {
  rows: T[] = []
  error?: unknown
  /** Why there is nothing, where the server said so. */
  reason = ''
  isLoading = false
  hasMore = true
  /** How many rows there are in all, where the server says so. */
  totalCount?: number
  askedAt?: AskedAt
  /** The question that the rows answer, where the list knows it. */
  protected asked = ''
  #latest = 0
  #index = 0
  /** The renewal that is on its way; no further page comes meanwhile. */
  #renewal?: number
  /** The renewal that waits for a further page. */
  #due?: () => unknown
  /** How many rows a renewal has brought before the first one. */
  #lead = 0
  #observer?: IntersectionObserver
  #end?: Element
  /** What stands for the next page; a list that draws itself marks it with `ref(paged.spinner)`. */
  readonly spinner = createRef()
  #sizes: number[] = []
  /** The pages that are as they were when the user left them. Each is asked for anew once it comes into sight. */
  #old = new Set<number>()
  #isLooking = false
  readonly #list = createRef()
  /** Where the list waits for the way back to its page, and how it was left there. */
  #kept?: Map<string, unknown>
  #left?: Shown<T>
  readonly #name: string
  readonly #host: AnyView
  readonly #fetch: (index: number) => Promise<Page<T>>
  readonly #size: number
  readonly #first: number
  readonly #anew?: () => Promise<Shown<T>>

  /** `fetch` gives a page, counted from `first`; a page for which fewer than `size` rows were sent is the last one. */
  constructor(
    host: AnyView,
    fetch: (index: number) => Promise<Page<T>>,
    { size = 10, first = 0, anew, isAddedTo }: Paging<T> = {},
  ) {
    this.#host = host
    this.#fetch = fetch
    this.#size = size
    this.#first = first
    this.#anew = anew
    const number = lists.get(host) ?? 0
    lists.set(host, number + 1)
    this.#name = `${host.localName} ${number}`
    host.addController(this)
    keepOfNow(host, this, isAddedTo)
  }

  hostConnected() {
    // A busy page hears of several changes at once: the last one holds.
    this.#observer = new IntersectionObserver(changes => changes.at(-1)?.isIntersecting && this.#more(), {
      rootMargin: '400px',
    })
    addEventListener('scroll', this.#look, { capture: true, passive: true })
    this.#kept = keptHere(this.#host)
    if (this.#latest) return
    this.#left = this.#kept?.get(this.#name) as Shown<T> | undefined
    this.begin()
  }

  #retryIfFailed = () => {
    if (this.#host.isConnected && isAway(this.error)) this.next()
  }

  hostDisconnected() {
    this.#observer?.disconnect()
    this.#end = undefined
    removeEventListener('scroll', this.#look, { capture: true })
    const { rows, hasMore, asked } = this
    const shown: Shown<T> = { rows, hasMore, sizes: this.#sizes, asked }
    // Who leaves before the first page has come may return once more.
    this.#kept?.set(this.#name, this.#left ?? shown)
  }

  hostUpdated() {
    const end = this.spinner.value
    if (end === this.#end) return
    this.#observer?.disconnect()
    this.#end = end
    if (end) this.#observer?.observe(end)
  }

  /** Starts again from the first page. */
  load = () => {
    this.#left = undefined
    return this.begin()
  }

  /** Asks for the first page, from which the way back leads on. */
  protected begin() {
    this.#latest++
    this.#due = undefined
    this.#sizes = []
    this.#old.clear()
    this.#index = 0
    this.#lead = 0
    this.rows = []
    this.totalCount = undefined
    this.hasMore = true
    this.isLoading = false
    return this.#more()
  }

  /** Gets every row anew in one piece; those on show stay until then. */
  async reload(fetchAll: () => Promise<Shown<T>>): Promise<void> {
    const mine = ++this.#latest
    const { rows: before } = this
    this.isLoading = true
    try {
      const shown = await fetchAll()
      if (mine !== this.#latest) return
      // What a decision has taken out meanwhile would come back.
      if (this.rows !== before) return await this.reload(fetchAll)
      this.#take(shown)
      this.isLoading = false
      drawInPlace(this.#host)
      this.#end = undefined
    } catch {
      if (mine === this.#latest) await this.load()
    }
  }

  #take({ rows, hasMore, sizes = [], old = [] }: Shown<T>) {
    // Were each row drawn anew, the list would be short for a moment, and the user might lose their place in it.
    const { rows: before } = this
    this.rows = merged(before, rows)
    this.#lead += leadOf(before, this.rows)
    this.hasMore = hasMore
    this.#sizes = sizes
    this.#old = new Set(old)
    this.#index = sizes.length || this.#index || 1
  }

  /** Gets the pages on show anew, so that the user stays in the list after a decision on one of its rows. */
  refresh = async () => {
    if (this.#host.signal.aborted) return
    // The first page may still be on its way.
    if (!this.#index) return this.load()
    const length = this.rows.length
    await this.reload(this.#anew ?? (() => this.#fetchShown()))
    if (this.rows.length < length) letSettle(this.#host)
  }

  /** The numbers of the pages that are near; of all, where nobody knows. */
  #pagesNear() {
    const list = this.#list.value
    const near = list && pagesHolding({ rows: this.rows, sizes: this.#sizes }, rowsNear(list))
    return near ?? Array.from({ length: this.#index || 1 }, (_, page) => page)
  }

  /** Only what is in sight: the other pages are asked for when they come there. */
  async #fetchShown(isOld = (_: number) => true): Promise<Shown<T>> {
    const pages = { rows: this.rows, sizes: this.#sizes }
    const wanted = this.#pagesNear().filter(isOld)
    const answers = await Promise.all(wanted.map(page => this.#fetch(this.#first + page)))
    const anew = new Map(wanted.map((page, index) => [page, rowsOf(answers[index])]))
    const totalCount = answers.length ? countIn(answers[0]) : this.totalCount
    const { rows, sizes } = withNewPages(pages, anew, this.#size, totalCount)
    const last = anew.get(sizes.length - 1)
    const isFull = last ? isFullPage(last, this.#size) : this.hasMore
    const old = [...sizes.keys()].filter(page => isOld(page) && !anew.has(page))
    return { rows, totalCount, sizes, old, hasMore: isFull && rows.length < (totalCount || Infinity) }
  }

  /** Asks anew without a sign of it: the rows stay until others come. */
  renew = async (isHeld = () => false, isOld?: (page: number) => boolean) => {
    if (this.isLoading) {
      if (this.#index || !isFresh(this.askedAt!)) this.#due = () => this.renew(isHeld)
      return
    }
    const mine = ++this.#latest
    const { rows: before, askedAt } = this
    const isChanged = watchRecords(before)
    this.#renewal = mine
    this.askedAt = askedNow()
    try {
      const { answer, reason } = withReason(this.#anew ?? (() => this.#fetchShown(isOld)), true)
      const shown = await answer
      // What a decision has taken out meanwhile would come back.
      if (mine !== this.#latest || this.rows !== before) return
      if (isHeld() || isChanged()) {
        this.askedAt = askedAt
        return
      }
      this.#take(shown)
      this.totalCount = shown.totalCount
      this.reason = reason()
      this.error = undefined
      // The first page may have failed before.
      this.#takeLeft(shown.rows)
      this.#goOn()
    } catch (error) {
      if (mine !== this.#latest) return
      this.askedAt = askedAt
      if (isNone(error)) {
        this.rows = []
        this.hasMore = false
        this.error = undefined
        this.reason = reasonIn(error.told)
      }
    } finally {
      if (this.#renewal === mine) this.#renewal = undefined
      // The end may have come into view meanwhile.
      this.#end = undefined
      drawInPlace(this.#host)
      if (this.rows !== before) letSettle(this.#host)
    }
  }

  /** What comes into sight is of now. */
  #look = () => {
    if (!this.#old.size || this.#isLooking) return
    this.#isLooking = true
    after(
      150,
      () => {
        this.#isLooking = false
        const isHeld = () => isAtWork(this.#host)
        const isOld = (page: number) => this.#old.has(page)
        // Another renewal would outdate the one on its way, and a slow server's answers would never count.
        if (this.isLoading || this.#renewal === this.#latest || isHeld()) return
        if (this.#pagesNear().some(isOld)) this.renew(isHeld, isOld)
      },
      this.#host.signal,
    )
  }

  /** The way back leads to the rows as they were left, if the list still begins like that. */
  #takeLeft(first: T[]) {
    const left = this.#left
    this.#left = undefined
    if (left?.asked !== this.asked || !isFullPage(first, this.#size)) return
    const isKnown = (row: T) => left.rows.includes(row)
    const anew = merged(left.rows, first)
    if (anew.filter(isKnown).length < first.length / 2) return
    // What comes anew in one piece needs no pages: the others follow the last row that both have.
    const last = anew.findLastIndex(isKnown)
    const length = left.rows.indexOf(anew[last]!) + first.length - last
    const known = this.#anew ? [length, Math.max(0, left.rows.length - length)] : left.sizes
    const pages = { rows: left.rows, sizes: known ?? [] }
    const { rows, sizes } = withNewPages(pages, new Map([[0, first]]), this.#size, this.totalCount)
    this.#take({ rows, sizes, hasMore: left.hasMore, old: [...sizes.keys()].slice(1) })
    if (this.#anew) this.#due = this.renew
  }

  #more = async () => {
    if (this.isLoading || !this.hasMore || this.#renewal === this.#latest) return
    const mine = this.#latest
    if (!this.#index) this.askedAt = askedNow()
    // The spinner stands already under the rows, and to draw a thousand of them anew would hold up the finger.
    const isSeen = !this.rows.length || !!this.error
    this.isLoading = true
    this.error = undefined
    if (isSeen) this.#host.requestUpdate()
    try {
      const { answer, reason } = withReason(() => this.#fetch(this.#first + this.#index))
      const page = (await withOthers(answer)) ?? []
      if (mine !== this.#latest) return
      const { data: rows, totalCount } = Array.isArray(page) ? { data: page, totalCount: undefined } : page
      this.totalCount = totalCount
      this.reason = reason()
      const pages = withPage({ rows: this.rows, sizes: this.#sizes }, rows)
      this.rows = pages.rows
      this.#sizes = pages.sizes
      this.#index++
      this.hasMore = isFullPage(rows, this.#size) && this.rows.length < (totalCount || Infinity)
      this.#takeLeft(rows)
    } catch (error) {
      if (mine !== this.#latest) return
      if (isNone(error)) this.reason = reasonIn(error.told)
      else if (!isAborted(error)) this.error = error
      if (isAway(error)) whenNetworkIsBack(this.#retryIfFailed)
      this.hasMore = false
    }
    this.isLoading = false
    this.#host.requestUpdate()
    // The end may still be in view: the observer tells only of changes.
    this.#end = undefined
    this.#goOn()
  }

  /** Asks for what has waited for these rows, and for what is old in sight. */
  #goOn() {
    const due = this.#due
    this.#due = undefined
    if (this.#host.isConnected) due?.()
    this.#look()
  }

  /** Draws a row at once, where a screen leads to it. */
  draw(row: T) {
    if (this.#list.value) drawRow(this.#list.value, this.rows.indexOf(row))
  }

  /** Asks for the next page, or again for the one that failed. */
  next = () => {
    this.hasMore = true
    this.#more()
  }

  /** Rows in a list of their own; `keyOf` names a row across changes. */
  show(
    row: (item: T, index: number) => TemplateResult,
    {
      empty,
      keyOf,
      className,
      isHeaded,
      isHeld,
    }: {
      empty: Empty
      keyOf?: (item: T) => unknown
      className?: string
      /** As in `longList`. */
      isHeaded?: (item: T, before?: T) => boolean
      /** No further page comes meanwhile. */
      isHeld?: boolean
    },
  ): TemplateResult {
    const { rows, error, isLoading, hasMore } = this
    if (!rows.length) {
      if (error) return failedState(error, this.next)
      return isLoading || hasMore ? loadingRows() : explained(empty, this.reason, this.load)
    }
    return html`
      ${longList(rows, row, { keyOf, className, lead: this.#lead, place: this.#list, isHeaded })}
      ${
        hasMore && !isHeld
          ? html`<div class="load_more_spinner_h text-center p-3" role="status" ${ref(this.spinner)}>
              <span class="spinner-border spinner-border-sm"></span>
              <span class="visually-hidden">${t('Loading')}</span>
            </div>`
          : nothing
      }
      ${error ? failedState(error, this.next) : nothing}`
  }
}
