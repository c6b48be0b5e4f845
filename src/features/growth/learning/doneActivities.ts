import type { AnyView } from '#frame/view'
import { isModuleCompleted, moduleCompleted } from './learning.server'

/** Which of the activities on show the learner has done. No list tells it, so each is asked about once. */
export class DoneActivities {
  readonly #host: AnyView
  readonly #known = new Map<string, boolean>()

  constructor(host: AnyView) {
    this.#host = host
    moduleCompleted.listen(cmid => this.#set(cmid, true), host.signal)
  }

  #set(cmid: string, isDone: boolean) {
    this.#known.set(cmid, isDone)
    this.#host.requestUpdate()
  }

  has(cmid: string) {
    if (cmid && !this.#known.has(cmid)) {
      this.#known.set(cmid, false)
      isModuleCompleted(cmid).then(
        isCompleted => isCompleted && this.#set(cmid, true),
        () => {},
      )
    }
    return !!this.#known.get(cmid)
  }
}
