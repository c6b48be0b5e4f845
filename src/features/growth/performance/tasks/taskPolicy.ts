import { type AnyView, html, type TemplateResult, t } from '#frame/view'
import { Fetched, failedLine, loadingRows } from '#ui/states'
import { policiesOfNow } from '../shared/pms.server'

/** The policy whose dates the task gate reads. A reminder opens a task before any dashboard has loaded it. */
export class TaskPolicy {
  readonly #policies

  constructor(host: AnyView) {
    this.#policies = new Fetched(host, policiesOfNow, { isAddedTo: true })
  }

  get isLoading() {
    return this.#policies.isLoading
  }

  /** Holds back what changes tasks until the dates are known. Where they don't come, the server decides alone. */
  before(content: () => TemplateResult) {
    if (this.isLoading) return loadingRows()
    return html`${failedLine(this.#policies, t('The appraisal policy did not load'))}${content()}`
  }
}
