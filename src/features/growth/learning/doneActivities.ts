import type { AnyView } from '#frame/view'
import { isModuleCompleted, moduleCompleted } from './learning.server'

/**
 * Which of the activities on show the learner has done. No list tells it, so each is asked about: one after the other, as
 * the activity that they open meanwhile is more urgent.
 */
export class DoneActivities {
  readonly #host: AnyView
  readonly #known = new Map<string, boolean>()
  #last: Promise<unknown> = Promise.resolve()

  constructor(host: AnyView) {
    this.#host = host
    moduleCompleted.listen(cmid => this.#set(cmid, true), host.signal)
  }

  #set(cmid: string, isDone: boolean) {
    this.#known.set(cmid, isDone)
    this.#host.requestUpdate()
  }

  async #ask(cmid: string) {
    if (!this.#host.signal.aborted && (await isModuleCompleted(cmid))) this.#set(cmid, true)
  }

  has(cmid: string) {
    if (cmid && !this.#known.has(cmid)) {
      this.#known.set(cmid, false)
      this.#last = this.#last.then(() => this.#ask(cmid)).catch(() => {})
    }
    return !!this.#known.get(cmid)
  }
}
