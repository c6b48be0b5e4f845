import { stays } from '#frame/unsent'
import { type AnyView, html, type TemplateResult, t } from '#frame/view'
import { tick } from './field'

let count = 0

/** Statements that the user ticks one by one before going on. */
export class Declarations {
  #ticked = new Set<number>()
  /** What is said of those that a check has missed. */
  #fault?: string
  readonly #host: AnyView
  readonly #texts: () => readonly (string | TemplateResult)[]

  readonly #id = `declaration${++count}`

  /** `texts` are given translated. */
  constructor(host: AnyView, texts: () => readonly (string | TemplateResult)[]) {
    this.#host = host
    this.#texts = texts
    stays<Set<number>>(host, 'declarations', {
      get: () => this.#ticked,
      set: ticked => {
        this.#ticked = ticked
      },
    })
  }

  /** Each one is ticked. Where there are none, nothing has been declared. */
  get areMade() {
    const texts = this.#texts()
    return texts.length > 0 && texts.every((_, index) => this.#ticked.has(index))
  }

  /** True where they are made. Otherwise it marks those that aren't, and leads to the first. */
  check(fault: string) {
    if (this.areMade) return true
    this.#fault = fault
    this.#host.requestUpdate()
    this.#host.updateComplete.then(() => {
      const first = this.#texts().findIndex((_, index) => !this.#ticked.has(index))
      this.#host.querySelector<HTMLElement>(`#${this.#idOf(first)}`)?.focus()
    })
    return false
  }

  #idOf = (index: number) => `${this.#id}_${index}`

  clear() {
    this.#ticked.clear()
    this.#fault = undefined
    this.#host.requestUpdate()
  }

  #set(index: number, isOn: boolean) {
    if (isOn) this.#ticked.add(index)
    else this.#ticked.delete(index)
    this.#host.requestUpdate()
  }

  show(): TemplateResult {
    return html`<div class="stack gap-3">
      ${this.#texts().map((label, index) => {
        const isOn = this.#ticked.has(index)
        const error = this.#fault && !isOn ? t(this.#fault) : undefined
        return tick({ id: this.#idOf(index), label, isOn, error, onChange: isOn => this.#set(index, isOn) })
      })}
    </div>`
  }
}
