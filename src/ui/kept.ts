import { after, sessionSignal } from '#base/scope'
import type { AnyView } from '#frame/view'
import { isUnreached } from '#server/errors'
import { Fetched } from './states'

const known = new Map<() => unknown, unknown>()

/**
 * What seldom changes from one visit of a page to the next: the former visit's answer shows at once, and is asked for
 * anew when the first screen has come; without a network it stays. `fetch` is the same function each time; a login's
 * answers end with it.
 */
export class Kept<T> extends Fetched<T> {
  readonly #host: AnyView
  readonly #fetch: () => Promise<T>

  constructor(host: AnyView, fetch: () => Promise<T>) {
    super(host, async () => {
      const signal = sessionSignal()
      const value = await fetch().catch(error => {
        if (isUnreached(error) && known.has(fetch)) return known.get(fetch) as T
        throw error
      })
      if (!signal.aborted) {
        known.set(fetch, value)
        signal.addEventListener('abort', () => known.delete(fetch), { once: true })
      }
      return value
    })
    this.#host = host
    this.#fetch = fetch
  }

  override hostConnected() {
    if (this.value !== undefined || !known.has(this.#fetch)) return super.hostConnected()
    this.value = known.get(this.#fetch) as T
    after(500, this.load, this.#host.signal)
  }
}
