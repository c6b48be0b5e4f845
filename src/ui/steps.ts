import './steps.css'
import { html, type ReactiveController, type TemplateResult } from 'lit'
import { t } from '#base/translate'
import { onBack } from '#frame/back'
import { placeTaken } from '#frame/secondTap'
import { stays } from '#frame/unsent'
import type { AnyView } from '#frame/view'

/**
 * The steps of a page's or a popup's form. The app's Back goes one step back, and leaves it only from the first.
 * `steps = new Steps(this, ['Trip', 'Cabs', 'Summary'])`, `${steps.show()}`, and `if (form.check()) steps.next()`.
 */
export class Steps<const Name extends string> implements ReactiveController {
  #current?: Name
  #listening?: AbortController
  readonly #host: AnyView
  readonly #names: () => readonly Name[]

  /** Where the steps depend on the answers, `names` is a function. */
  constructor(host: AnyView, names: readonly Name[] | (() => readonly Name[])) {
    this.#host = host
    this.#names = typeof names === 'function' ? names : () => names
    host.addController(this)
    stays<Name>(host, 'step', {
      get: () => this.#current,
      set: name => {
        this.#current = name
      },
    })
  }

  hostConnected() {
    this.#listening = new AbortController()
    onBack(this.back, this.#listening.signal, this.#host)
  }

  hostDisconnected() {
    this.#listening?.abort()
  }

  /** Counted from 0. */
  get index() {
    return Math.max(0, this.#names().indexOf(this.#current!))
  }

  get current(): Name {
    return this.#names()[this.index]!
  }

  get isLast() {
    return this.index === this.#names().length - 1
  }

  async go(name: Name) {
    // A double tap on "Next" goes one step on.
    if (this.#names().indexOf(name) > this.index) placeTaken()
    this.#current = name
    this.#host.requestUpdate()
    await this.#host.updateComplete
    const steps = this.#host.querySelector('.steps')
    steps?.scrollIntoView()
    steps?.querySelector('h2')?.focus({ preventScroll: true })
  }

  /** Both give whether there was a step to go to. */
  next = () => this.#move(1)
  back = () => this.#move(-1)

  #move(by: number) {
    const name = this.#names()[this.index + by]
    if (name) this.go(name)
    return !!name
  }

  show(): TemplateResult {
    const { index } = this
    const names = this.#names()
    return html`
      <div class="steps">
        <h2 tabindex="-1"><small>${t('Step {number} of {count}', { number: index + 1, count: names.length })}</small> ${t(this.current)}</h2>
        <div aria-hidden="true">${names.map((_, at) => html`<i class=${at <= index ? 'is-reached' : ''}></i>`)}</div>
      </div>`
  }
}
