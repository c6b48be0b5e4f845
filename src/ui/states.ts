import './states.scss'
import type { ReactiveController } from 'lit'
import { html, nothing, type TemplateResult } from 'lit'
import { retryAll, whenNetworkIsBack } from '#base/networkBack'
import { after, pause } from '#base/scope'
import { t } from '#base/translate'
import { coming } from '#frame/coming'
import { offerNewVersion } from '#frame/popups'
import type { AnyView } from '#frame/view'
import { isAborted, isNone, isRefusal, isUnreached, RequestError } from '#server/errors'
import { reasonIn, withReason } from '#server/reason'
import { failureText } from '#server/servers'
import { isMissingCode } from '#server/uncaught'
import { type AskedAt, askedNow, drawInPlace, isFresh, keepOfNow, merged, watchRecords } from './renewal'

export { coming }

export interface Empty {
  icon?: TemplateResult
  title: string
  /** Says what will come here, or leads to where it is. */
  text?: string | TemplateResult
}

const retryButton = (retry: () => unknown) =>
  html`<button class="btn btn-light" type="button" @click=${retry}><i class="bi bi-arrow-clockwise"></i>${t('Retry')}</button>`

/** Rows that stand for those on their way. */
export const loadingRows = (count = 3): TemplateResult => html`
  <hr-coming class="list-group placeholder-glow coming" role="status" aria-busy="true" aria-label=${t('Loading')}>
    ${Array.from(
      { length: count },
      () => html`<div class="list-group-item">
        <span class="avatar placeholder"></span>
        <span
          ><b class="placeholder col-5"></b><small class="placeholder placeholder-sm col-8"></small
        ></span>
      </div>`,
    )}
  </hr-coming>`

export const emptyState = ({ icon, title, text }: Empty, retry?: () => unknown): TemplateResult => html`
  <section class="card state">
    <span class="icon">${icon ?? html`<i class="bi bi-inbox"></i>`}</span>
    <h2>${title}</h2>
    ${text ? html`<p>${text}</p>` : nothing} ${retry ? retryButton(retry) : nothing}
  </section>`

/** In the place of a choice that has to be made, where the company has set up none. */
export const nothingToChoose = (title: string): Empty => ({
  title,
  text: t('Please ask your HR team to add some.'),
})

/** The same where the server may have said why there is nothing: its reason counts more than our text, and may pass. */
export const explained = (empty: Empty, reason: string, retry: () => unknown) =>
  reason ? emptyState({ ...empty, text: t(reason) }, retry) : emptyState(empty)

/** Waits for what belongs to something greater, as long as that can wait for it. */
export const soon = <T>(part: Promise<T>, patience = 3000): Promise<T | undefined> =>
  Promise.race([part, pause(patience).then(() => undefined)]).catch(() => undefined)

/** The network is away, or no server lets anything through: whatever else failed then may come by the same new try. */
export const isAway = (error: unknown) => error instanceof RequestError && !isRefusal(error)

/** One Retry is enough for all that failed so. */
const orAll = (error: unknown, retry: () => void) => () => {
  retry()
  if (isAway(error)) retryAll()
  if (isMissingCode(error)) offerNewVersion()
}

/** Lets a page of many parts say so only once. */
const reachOf = (error: unknown) => (isAway(error) ? 'unreached' : '')

export const failedState = (
  error: unknown,
  retry: () => void,
  title = t('This did not load'),
): TemplateResult => {
  // Without a reason, which may pass, another try would bring nothing either.
  if (isNone(error))
    return emptyState(
      { title: t(error.told || 'There is nothing here') },
      reasonIn(error.told) ? retry : undefined,
    )
  return html`
    <section class="card state ${reachOf(error)}" role="alert">
      <span class="icon bg-danger-subtle text-danger-emphasis">${isUnreached(error) ? html`<i class="bi bi-wifi-off"></i>` : html`<i class="bi bi-exclamation-triangle"></i>`}</span>
      <h2>${title}</h2>
      <p>${failureText(error, { isRead: true })}</p>
      ${retryButton(orAll(error, retry))}
    </section>`
}

/**
 * One line in the place of something beside the main thing that didn't come, with what the server says of it; nothing
 * while all is well. Where the server has nothing, only its reason stands there.
 */
export function failedLine(
  { error, reason, load }: Pick<Fetched<unknown>, 'error' | 'load'> & { reason?: string },
  what: string,
) {
  if (!error || isNone(error)) {
    const why = isNone(error) ? reasonIn(error.told) : reason
    return why ? refusedLine(why, load) : nothing
  }
  const told = isRefusal(error) ? t(reasonIn(error.told)) : ''
  return html`<p class="box justify-content-between ${reachOf(error)}" role="alert">
    <span class="text-break">${told && !what.includes(told) ? html`<span>${what}</span><small>${told}</small>` : what}</span>
    <button class="btn btn-link flex-shrink-0" type="button" @click=${orAll(error, load)}>${t('Retry')}</button>
  </p>`
}

/** Some of what stands below it is missing, for the reason that the server gives. */
const refusedLine = (reason: string, load: () => void) =>
  html`<p class="box justify-content-between" role="alert">
    <span class="text-break">${t(reason)}</span>
    <button class="btn btn-link flex-shrink-0" type="button" @click=${load}>${t('Retry')}</button>
  </p>`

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
export async function withOthers<T>(answer: Promise<T>) {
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

export interface FetchOptions<T> {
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
  /** How often in a row it has failed, or come to nothing for a reason. */
  misses = 0
  askedAt?: AskedAt
  readonly isForForm: boolean
  /** Settles once what was asked last has been answered, or has failed. */
  answered?: Promise<void>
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
    this.isForForm = !!options.onAnswer
    host.addController(this)
    if (!options.isOnce) keepOfNow(host, this, options.isAddedTo)
  }

  hostConnected() {
    if (!this.#latest) this.load()
  }

  /** What `asRead` holds against what is on show. */
  latest = () => this.#fetch()

  #loadIfFailed = () => {
    if (this.#host.isConnected && isAway(this.error)) this.load()
  }

  load = () => {
    this.answered = this.#ask()
    return this.answered
  }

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
      if (isAway(error)) whenNetworkIsBack(this.#loadIfFailed)
      if (isOutdated()) return
      if (!isAborted(error)) this.error = error
      if (isNone(error)) {
        this.value = undefined
        this.reason = reasonIn(error.told)
      }
    }
    const isMissed = !!this.reason || (!!this.error && !isNone(this.error))
    if (!isRenewal || !isMissed) this.misses = isMissed ? this.misses + 1 : 0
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
    this.reason = ''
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
      return empty ? explained(empty, reason, this.load) : html``
    }
    if (empty && Array.isArray(value) && !value.length) return explained(empty, reason, this.load)
    return reason ? html`${refusedLine(reason, this.load)}${content(value)}` : content(value)
  }
}
