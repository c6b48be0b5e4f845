import { textMessages } from '#base/texts'
import { html, state } from '#frame/view'
import { isAborted } from '#server/errors'
import { loadingRows } from '#ui/states'
import { lmsAlert } from '../alerts'
import { isModuleCompleted } from '../learning.server'
import { LearningPage } from '../learningPage'
import { learningState } from '../learningState'
import type { MandatoryCourse } from './induction.server'
import { type InductionStep, moduleOf } from './sequence'

/** A step of the induction. It shows only while it is still to be done, else it gives way to the next. */
export abstract class InductionPage extends LearningPage<MandatoryCourse> {
  protected readonly given = learningState().orientationData
  protected abstract readonly step: InductionStep
  @state() protected check: 'running' | 'due' | 'failed' = 'running'

  protected abstract content(): unknown
  /** What is left to do for a step that is found complete. */
  protected whenComplete?(): Promise<unknown>

  override init() {
    return this.checkModule()
  }

  protected async checkModule() {
    const { next, wayOut, isDueInDoubt } = this.step
    const cmid = moduleOf(this.handed, this.step)
    if (!cmid) return this.leaveFor(next)
    try {
      const isComplete = await isModuleCompleted(cmid)
      if (isComplete) await this.whenComplete?.()
      if (isComplete ?? !isDueInDoubt) this.leaveFor(next)
      else this.check = 'due'
    } catch (error) {
      if (isAborted(error) || !this.isConnected) return
      await lmsAlert({ title: 'Alert', message: textMessages.messageSubject.servicefail })
      if (wayOut) this.leaveFor(wayOut)
      else this.check = 'failed'
    }
  }

  override render() {
    return this.check === 'running' ? html`<main class="app-main">${loadingRows()}</main>` : this.content()
  }
}
