import './states.scss'
import type { ReactiveController } from 'lit'
import { html, nothing, type TemplateResult } from 'lit'
import { createRef, ref } from 'lit/directives/ref.js'
import { retryAll, whenNetworkIsBack } from '#base/networkBack'
import { after, pause } from '#base/scope'
import { t } from '#base/translate'
import { coming, holdUp } from '#frame/coming'
import { offerNewVersion } from '#frame/popups'
import { keptHere } from '#frame/scrollPlace'
import type { AnyView } from '#frame/view'
import { isAborted, isNone, isUnreached } from '#server/errors'
import { isFullPage } from '#server/read'
import { reasonIn, withReason } from '#server/reason'
import { failureText } from '#server/servers'
import { isMissingCode } from '#server/uncaught'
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

export { coming }

export interface Empty {
  icon?: TemplateResult
  title: string
  /** Says what will come here. */
  text?: string
}

/** Rows that stand for those on their way. */
export const loadingRows = (count = 3): TemplateResult => html`
  <div class="list-group placeholder-glow coming" role="status" aria-busy="true" aria-label=${t('Loading')} ${holdUp()}>
    ${Array.from(
      { length: count },
      () => html`<div class="list-group-item">
        <span class="avatar placeholder"></span>
        <span
          ><b class="placeholder col-5"></b><small class="placeholder placeholder-sm col-8"></small
        ></span>
      </div>`,
    )}
  </div>`

export const emptyState = ({ icon, title, text }: Empty): TemplateResult => html`
  <section class="card state">
    <span class="icon">${icon ?? html`<i class="bi bi-inbox"></i>`}</span>
    <h2>${title}</h2>
    ${text ? html`<p>${text}</p>` : nothing}
  </section>`

/** In the place of a choice that has to be made, where the company has set up none. */
export const nothingToChoose = (title: string): Empty => ({
  title,
  text: t('Please ask your HR team to add some.'),
})

/** The same where the server may have said why there is nothing: its reason counts more than our text. */
const explained = (empty: Empty, reason: string) => emptyState(reason ? { ...empty, text: t(reason) } : empty)

/** Waits for what belongs to something greater, as long as that can wait for it. */
export const soon = (part: Promise<unknown>) => Promise.race([part, pause(3000)]).catch(() => {})

/** One Retry is enough for all that lacked the network. */
const orAll = (error: unknown, retry: () => void) => () => {
  retry()
  if (isUnreached(error)) retryAll()
  if (isMissingCode(error)) offerNewVersion()
}

/** Lets a page of many parts say only once that the network is missing. */
const reachOf = (error: unknown) => (isUnreached(error) ? 'unreached' : '')

export const failedState = (
  error: unknown,
  retry: () => void,
  title = t('This did not load'),
): TemplateResult => {
  // Another try would bring nothing either.
  if (isNone(error)) return emptyState({ title: t(error.told || 'There is nothing here') })
  return html`
    <section class="card state ${reachOf(error)}" role="alert">
      <span class="icon bg-danger-subtle text-danger-emphasis">${isUnreached(error) ? html`<i class="bi bi-wifi-off"></i>` : html`<i class="bi bi-exclamation-triangle"></i>`}</span>
      <h2>${title}</h2>
      <p>${failureText(error)}</p>
      <button class="btn btn-light" type="button" @click=${orAll(error, retry)}><i class="bi bi-arrow-clockwise"></i>${t('Retry')}</button>
    </section>`
}

/**
 * One line in the place of something beside the main thing that didn't come; nothing while all is well. Where the server
 * has nothing, only its reason stands there.
 */
export function failedLine({ error, load }: Pick<Fetched<unknown>, 'error' | 'load'>, what: string) {
  if (!error) return nothing
  if (isNone(error)) {
    const reason = reasonIn(error.told)
    return reason ? html`<p class="box">${t(reason)}</p>` : nothing
  }
  return html`<p class="box justify-content-between ${reachOf(error)}" role="alert">
    <span class="text-break">${what}</span>
    <button class="btn btn-link flex-shrink-0" type="button" @click=${orAll(error, load)}>${t('Retry')}</button>
  </p>`
}

const settling = new WeakMap<AnyView, () => void>()

/** A list that moves up after a decision takes no tap that was meant for the row before. */
export function letSettle(view: AnyView) {
  view.classList.add('is-settling')
  settling.get(view)?.()
  settling.set(
    view,
    after(600, () => view.classList.remove('is-settling'), view.signal),
  )
}

let nextFrame: Promise<void> | undefined

/**
 * Answers that come between two frames are handed on with the next one: a view that asks for much is drawn once for
 * all of them. One that is there within the frame of its question needn't wait.
 */
async function withOthers<T>(answer: Promise<T>) {
  const asked = document.timeline.currentTime
  const value = await answer
  if (document.hidden || document.timeline.currentTime === asked) return value
  nextFrame ??= new Promise(resolve => {
    requestAnimationFrame(() => {
      nextFrame = undefined
      resolve()
    })
  })
  await nextFrame
  return value
}

/** What stands beside the main thing: it comes as a whole, and one line says so where it doesn't. */
export const beside = <T>(
  part: Fetched<T>,
  content: (value: NonNullable<T>) => TemplateResult,
  failed: string,
) => {
  const { value, isLoading } = part
  return html`${value ? content(value) : isLoading ? coming : nothing} ${failedLine(part, failed)}`
}

interface FetchOptions<T> {
  /**
   * For what must not be asked for again by itself, when the user comes back or a new day begins: it begins something, or
   * tells the user more.
   */
  isOnce?: boolean
  /**
   * For what a form on the same screen adds to, such as comments, or goes by, such as a balance: whatever that holds, it
   * is asked for again.
   */
  isAddedTo?: boolean
  /** Runs with each answer that counts: the place to start a form with it. What the user has begun meanwhile stays. */
  onAnswer?(answer: T): unknown
}

/** What a view fetches for itself, from the moment it is shown. A late answer to an outdated question is dropped. */
export class Fetched<T> implements ReactiveController {
  value?: T
  error?: unknown
  /** Why there is nothing, where the server said so. */
  reason = ''
  isLoading = false
  askedAt?: AskedAt
  #latest = 0
  /** The renewal that waits for the answer on its way. */
  #due?: () => unknown
  readonly #host: AnyView
  readonly #fetch: () => T | Promise<T>
  readonly #options: FetchOptions<T>

  /** What `fetch` gives without a promise is known already: it shows at once. */
  constructor(host: AnyView, fetch: () => T | Promise<T>, options: FetchOptions<T> = {}) {
    this.#host = host
    this.#fetch = fetch
    this.#options = options
    host.addController(this)
    if (!options.isOnce) keepOfNow(host, this, options.isAddedTo)
  }

  hostConnected() {
    if (!this.#latest) this.load()
  }

  #loadIfFailed = () => {
    if (this.#host.isConnected && isUnreached(this.error)) this.load()
  }

  load = () => this.#ask()

  /** Asks anew without a sign of it: what is there stays until another answer comes. */
  renew = async (isHeld = () => false) => {
    if (!this.isLoading) await this.#ask(true, isHeld)
    // What was asked for before the user left may be of another day.
    else if (!isFresh(this.askedAt!)) this.#due = () => this.renew(isHeld)
  }

  async #ask(isRenewal = false, isHeld = () => false) {
    const mine = ++this.#latest
    const { value: before, askedAt } = this
    const isChanged = watchRecords(isRenewal && before)
    this.askedAt = askedNow()
    if (!isRenewal) {
      this.#due = undefined
      this.isLoading = true
      this.error = undefined
      this.#host.requestUpdate()
    }
    // What a change has left there meanwhile is newer than a renewal's answer.
    const isOutdated = () => mine !== this.#latest || (isRenewal && this.value !== before)
    try {
      const { answer, reason } = withReason(this.#fetch, isRenewal)
      const value = answer instanceof Promise ? await withOthers(answer) : answer
      if (isOutdated()) return
      // The user may have begun to type or tick meanwhile.
      if (isHeld() || isChanged()) {
        this.askedAt = askedAt
        return
      }
      this.value = isRenewal ? merged(before, value) : value
      this.error = undefined
      this.reason = reason()
      if (!isRenewal || this.value !== before) this.#options.onAnswer?.(this.value)
    } catch (error) {
      if (isRenewal && !isNone(error)) {
        this.askedAt = askedAt
        return
      }
      if (isUnreached(error)) whenNetworkIsBack(this.#loadIfFailed)
      if (isOutdated()) return
      if (!isAborted(error)) this.error = error
      if (isNone(error)) {
        this.value = undefined
        this.reason = reasonIn(error.told)
      }
    }
    this.isLoading = false
    if (isRenewal) drawInPlace(this.#host)
    else this.#host.requestUpdate()
    const due = this.#due
    this.#due = undefined
    if (this.#host.isConnected) due?.()
  }

  /** Loads for another question: the answer to the former one goes at once. */
  loadAnew = () => {
    this.value = undefined
    return this.load()
  }

  /** The view's own content once there is a value; what was there stays while it is fetched anew. */
  show(
    content: (value: NonNullable<T>) => TemplateResult,
    {
      empty,
      failed,
      loading = loadingRows,
    }: { empty?: Empty; failed?: string; loading?: () => TemplateResult } = {},
  ): TemplateResult {
    const { value, error, reason } = this
    if (error && !(empty && isNone(error))) return failedState(error, this.load, failed)
    if (value === undefined || value === null) {
      if (this.isLoading) return loading()
      return empty ? explained(empty, reason) : html``
    }
    if (empty && Array.isArray(value) && !value.length) return explained(empty, reason)
    return content(value)
  }
}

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
    this.load()
    this.#left = this.#kept?.get(this.#name) as Shown<T> | undefined
  }

  #retryIfFailed = () => {
    if (this.#host.isConnected && isUnreached(this.error)) this.next()
  }

  hostDisconnected() {
    this.#observer?.disconnect()
    this.#end = undefined
    removeEventListener('scroll', this.#look, { capture: true })
    const { rows, hasMore } = this
    this.#kept?.set(this.#name, { rows, hasMore, sizes: this.#sizes } satisfies Shown<T>)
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
    this.#latest++
    this.#due = undefined
    this.#left = undefined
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
  reload = (fetchAll: () => Promise<T[]>, hasMore = (_: T[]) => false) =>
    this.#reload(async () => {
      const rows = await fetchAll()
      return { rows, hasMore: hasMore(rows) }
    })

  async #reload(fetchAll: () => Promise<Shown<T>>) {
    const mine = ++this.#latest
    this.isLoading = true
    try {
      const shown = await fetchAll()
      if (mine !== this.#latest) return
      this.#take(shown)
      this.isLoading = false
      this.#host.requestUpdate()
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
    await this.#reload(this.#anew ?? (() => this.#fetchShown()))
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
    const { rows, sizes } = withNewPages(pages, anew, this.#size)
    const totalCount = answers.length ? countIn(answers[0]) : this.totalCount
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
        if (!this.isLoading && !isHeld() && this.#pagesNear().some(isOld)) this.renew(isHeld, isOld)
      },
      this.#host.signal,
    )
  }

  /** The way back leads to the rows as they were left, if the list still begins like that. */
  #takeLeft(first: T[]) {
    const left = this.#left
    this.#left = undefined
    if (!left || !isFullPage(first, this.#size)) return
    const isKnown = (row: T) => left.rows.includes(row)
    if (merged(left.rows, first).filter(isKnown).length < first.length / 2) return
    // What comes anew in one piece needs no pages.
    const known = this.#anew ? [first.length, Math.max(0, left.rows.length - first.length)] : left.sizes
    const pages = { rows: left.rows, sizes: known ?? [] }
    const { rows, sizes } = withNewPages(pages, new Map([[0, first]]), this.#size)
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
      if (isUnreached(error)) whenNetworkIsBack(this.#retryIfFailed)
      this.hasMore = false
    }
    this.isLoading = false
    this.#host.requestUpdate()
    // The end may still be in view: the observer tells only of changes.
    this.#end = undefined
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
      isHeld,
    }: {
      empty: Empty
      keyOf?: (item: T) => unknown
      className?: string
      /** No further page comes meanwhile. */
      isHeld?: boolean
    },
  ): TemplateResult {
    const { rows, error, isLoading, hasMore } = this
    if (!rows.length) {
      if (error) return failedState(error, this.next)
      return isLoading || hasMore ? loadingRows() : explained(empty, this.reason)
    }
    return html`
      ${longList(rows, row, { keyOf, className, lead: this.#lead, place: this.#list })}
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
