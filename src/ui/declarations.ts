import { type AnyView, html, type TemplateResult } from '#frame/view'
import { tick } from './field'

/** Statements that the user ticks one by one before going on. */
export class Declarations {
  readonly #ticked = new Set<number>()
  readonly #host: AnyView
  readonly #texts: () => readonly (string | TemplateResult)[]

  /** `texts` are given translated. */
  constructor(host: AnyView, texts: () => readonly (string | TemplateResult)[]) {
    this.#host = host
    this.#texts = texts
  }

  /** Each one is ticked. Where there are none, nothing has been declared. */
  get areMade() {
    const texts = this.#texts()
    return texts.length > 0 && texts.every((_, index) => this.#ticked.has(index))
  }

  clear() {
    this.#ticked.clear()
    this.#host.requestUpdate()
  }

  #set(index: number, isOn: boolean) {
    if (isOn) this.#ticked.add(index)
    else this.#ticked.delete(index)
    this.#host.requestUpdate()
  }

  show(): TemplateResult {
    return html`<div class="stack gap-3">
      ${this.#texts().map((label, index) =>
        tick({ label, isOn: this.#ticked.has(index), onChange: isOn => this.#set(index, isOn) }),
      )}
    </div>`
  }
}
