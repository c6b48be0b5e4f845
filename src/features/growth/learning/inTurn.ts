import type { AnyView } from '#frame/view'

/**
 * What no list tells of its rows. So each row on show is asked about: one after the other, as what the learner opens
 * meanwhile is more urgent.
 */
export class InTurn<Answer> {
  readonly #host: AnyView
  readonly #ask: (id: string) => Promise<Answer | undefined>
  readonly #known = new Map<string, Answer | undefined>()
  #last: Promise<unknown> = Promise.resolve()

  constructor(host: AnyView, ask: (id: string) => Promise<Answer | undefined>) {
    this.#host = host
    this.#ask = ask
  }

  set(id: string, answer: Answer) {
    this.#known.set(id, answer)
    this.#host.requestUpdate()
  }

  async #learn(id: string) {
    const answer = this.#host.signal.aborted ? undefined : await this.#ask(id)
    if (answer) this.set(id, answer)
  }

  get(id: string) {
    if (id && !this.#known.has(id)) {
      this.#known.set(id, undefined)
      this.#last = this.#last.then(() => this.#learn(id)).catch(() => {})
    }
    return this.#known.get(id)
  }
}
