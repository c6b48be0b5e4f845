import { loading } from '#frame/loader'
import type { AnyView } from '#frame/view'
import { Fetched, type FetchOptions } from './states'

interface FollowOptions<T> extends FetchOptions<T> {
  /**
   * For what a form draws its fields from: they stay, and take what is typed, until the next answer is there. `answer()`
   * waits for that, and `isLoading` tells of it.
   */
  hasFields?: boolean
}

/**
 * What a view fetches for some of its values. It is asked anew whenever they change, in whatever order and by whose
 * hand, and an answer to other values is never seen. While `question` gives nothing, nothing is asked.
 *
 *     shifts = new Following(this, () => this.form.values.date, date => getShifts(date))
 *
 * Questions are compared as JSON. One that reads another's answer stands after it in the view.
 */
export class Following<Question, T> extends Fetched<T | undefined> {
  override readonly isForForm = true
  readonly #host: AnyView
  readonly #question: () => unknown
  readonly #hasFields: boolean
  #asked?: string
  #asking = new AbortController()

  constructor(
    host: AnyView,
    question: () => Question | '' | false | undefined,
    fetch: (question: Question, signal: AbortSignal) => Promise<T>,
    options?: FollowOptions<T | undefined>,
  ) {
    const ask = async () => {
      const asked = question()
      this.#asking.abort()
      this.#asking = new AbortController()
      return asked ? fetch(asked, this.#asking.signal) : undefined
    }
    super(host, ask, options)
    this.#host = host
    this.#question = question
    this.#hasFields = !!options?.hasFields
    if (host.isConnected) this.hostConnected()
  }

  override hostConnected() {
    // A view that is on show calls this before the constructor has run.
    if (!(#host in this)) return
    this.#host.signal.addEventListener('abort', () => this.#asking.abort(), { once: true })
  }

  hostUpdate() {
    const asked = JSON.stringify(this.#question() || null)
    if (asked === this.#asked) return
    this.#asked = asked
    if (this.#hasFields && this.value !== undefined) this.load()
    else this.loadAnew()
  }

  /**
   * For a form that is to be sent: waits for the answer to the present values, and asks once more after a failure. The
   * page is covered meanwhile, unless `isUnseen` says that the user goes on.
   */
  async answer({ isUnseen = false } = {}) {
    await this.#host.updateComplete
    const answered = this.error ? this.load() : this.answered
    await (this.isLoading && !isUnseen ? answered?.finally(loading()) : answered)
    return this.value
  }
}
