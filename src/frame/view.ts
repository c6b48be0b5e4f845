import { LitElement, render } from 'lit'
import { property } from 'lit/decorators.js'
import { present } from '#base/lookAgain'
import { language } from '#base/translate'
import { reportShown } from './broken'
import { keepFocus } from './focus'
import { markTelling } from './telling'

export { html, nothing, type TemplateResult } from 'lit'
export { state } from 'lit/decorators.js'
export { t } from '#base/translate'

/**
 * A page, a popup or a part of one. It draws into the document itself, so that one style sheet reaches everything.
 * What it is given stands in `options`; a popup hands `Result` to whoever opened it.
 */
export abstract class View<Options = unknown, Result = void> extends LitElement {
  @property({ attribute: false }) options!: Options
  /** Set by whoever shows this view as a popup. */
  closing?: (result?: Result) => void
  /** What stands in the view's place once it can't be drawn; set by whoever shows it. */
  whenBroken?: () => unknown
  #isBroken = false
  #life = new AbortController()

  constructor() {
    super()
    language.watch(this)
    present.watch(this)
  }

  protected override createRenderRoot() {
    return this
  }

  /** Ends with the view: hang its requests, timers and listeners on it. */
  get signal() {
    return this.#life.signal
  }

  /** The first work, once the view is in the page. */
  init?(): unknown
  /**
   * The record, such as "interview 12", where what the screen is given doesn't tell it from others, or changes with it:
   * what the user has entered comes back to this name alone.
   */
  recordName?(): string | undefined
  /** The last work, once it is out of the page. */
  onClose?(): void

  close(result?: Result) {
    this.closing?.(result)
  }

  get isBroken() {
    return this.#isBroken
  }

  /** Away from the page it may belong to a login that has ended. */
  protected override shouldUpdate() {
    return !this.#isBroken && this.isConnected
  }

  protected override performUpdate() {
    try {
      keepFocus(() => super.performUpdate())
    } catch (error) {
      if (!this.whenBroken) throw error
      this.#isBroken = true
      render(this.whenBroken(), this)
      reportShown(error)
    }
    markTelling(this)
  }

  protected override firstUpdated() {
    this.init?.()
  }

  override connectedCallback() {
    super.connectedCallback()
    this.requestUpdate()
    if (this.#life.signal.aborted) this.#life = new AbortController()
  }

  override disconnectedCallback() {
    super.disconnectedCallback()
    // Lists move their rows: only a view that stays away has ended.
    queueMicrotask(() => {
      if (this.isConnected || this.#life.signal.aborted) return
      this.#life.abort()
      this.onClose?.()
    })
  }
}

// `init` may set what the view draws; in development Lit would warn of it each time.
View.disableWarning?.('change-in-update')

/** Stands for a view that could not even be made. */
class Unmade extends View {
  error: unknown

  override render() {
    throw this.error
  }
}

customElements.define('hr-unmade', Unmade)

/** A new view of a screen, which shows what `whenBroken` gives where it can't be made or drawn. */
export function makeView(screen: new () => View, options: unknown, whenBroken: (view: View) => unknown) {
  let view: View
  try {
    view = new screen()
  } catch (error) {
    view = Object.assign(new Unmade(), { error })
  }
  view.options = options
  view.whenBroken = () => whenBroken(view)
  return view
}

export type OptionsOf<T> = T extends View<infer Options, infer _> ? Options : never
export type ResultOf<T> = T extends View<infer _, infer Result> ? Result : never

/** The options may be left out where none is required. */
export type Given<Options> = unknown extends Options
  ? [options?: object]
  : Record<never, never> extends Options
    ? [options?: Options]
    : [options: Options]

// biome-ignore lint/suspicious/noExplicitAny: whatever its options and its result are.
export type AnyView = View<any, any>
