import type { AnyView } from '#frame/view'
import { InTurn } from './inTurn'
import { isModuleCompleted, moduleCompleted } from './learning.server'

/** Which of the activities on show the learner has done. */
export class DoneActivities {
  readonly #done: InTurn<boolean>

  constructor(host: AnyView) {
    this.#done = new InTurn(host, isModuleCompleted)
    moduleCompleted.listen(cmid => this.#done.set(cmid, true), host.signal)
  }

  has = (cmid: string) => !!this.#done.get(cmid)
}
