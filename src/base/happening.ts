/** Something that a lower room tells, and that a higher one listens to: neither imports the other. */
export class Happening<Told extends unknown[] = []> {
  #listeners = new Set<(...told: Told) => unknown>()
  /** How often it was told. */
  count = 0

  /** Listens until `signal` ends; without one, as long as the app runs. */
  listen(listener: (...told: Told) => unknown, signal?: AbortSignal) {
    if (signal?.aborted) return
    this.#listeners.add(listener)
    signal?.addEventListener('abort', () => this.#listeners.delete(listener), { once: true })
  }

  tell(...told: Told) {
    this.count++
    for (const listener of [...this.#listeners]) listener(...told)
  }
}
