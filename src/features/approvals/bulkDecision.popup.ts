/*
 * Sends one decision for several requests side by side and stays open while answers are
 * outstanding. `init` starts a `decide` per record; an answer ends in `successCount` or in
 * `failures`, and both `mustAnswer` and the progress bar are derived from these two. Once their
 * sum reaches the number of records, `render` puts `summary` and the closing button in place of
 * the progress.
 */
import { unbroken } from '#base/days'
import { textMessages } from '#base/texts'
import { focusAnswer } from '#frame/focus'
import { html, nothing, state, t, View } from '#frame/view'
import { isAborted, mayBeDone } from '#server/errors'
import { failureText, quiet } from '#server/servers'
import { progress } from '#ui/progress'
import type { ApprovalChoice } from './approvals.server'
import { recount, sendDecision } from './decide'
import type { ApprovalRecord } from './record'

interface Options {
  records: ApprovalRecord[]
  choice: ApprovalChoice
  remark?: string
}

/** Decides on several requests at once; shows how far that is, then what came of it. */
export default class BulkDecision extends View<Options> {
  override className = 'modal show d-block'
  @state() private successCount = 0
  @state() private failures: { record: ApprovalRecord; reason: string; isUnclear: boolean }[] = []

  /** Nobody leaves before the last answer. */
  get mustAnswer() {
    // With 5 records, 3 successes and 1 failure, 4 < 5 keeps the dialog waiting; the fifth answer
    // ends that. An empty list has nothing to wait for.
    return this.successCount + this.failures.length < this.options.records.length
  }

  override async init() {
    await Promise.all(this.options.records.map(record => this.decide(record)))
    // Once for the whole batch, since `sendDecision`, unlike `decide` in decide.ts, doesn't
    // recount by itself.
    recount()
  }

  protected override updated() {
    // Moves the focus only while it rests on the dialog itself, so a later redraw doesn't take it
    // from a control inside.
    if (!this.mustAnswer && document.activeElement === this) focusAnswer(this)
  }

  private async decide(record: ApprovalRecord) {
    const { choice, remark } = this.options
    try {
      await sendDecision(record, choice, remark, {}, quiet)
      this.successCount++
    } catch (error) {
      // An abort is no answer, so it counts on neither side; it rejects `init`, and `recount` is
      // not reached.
      if (isAborted(error)) throw error
      // Read and replaced without an `await` between, so answers that arrive close together don't
      // overwrite each other.
      this.failures = [...this.failures, { record, reason: failureText(error), isUnclear: mayBeDone(error) }]
    }
  }

  override render() {
    const { records, choice } = this.options
    const total = records.length
    const title = t(choice === '1' ? 'Approving the requests' : 'Rejecting the requests')
    this.ariaLabel = title
    const done = this.successCount + this.failures.length
    return html`
      <div class="modal-dialog modal-dialog-centered">
        <div class="modal-content">
          <div class="modal-body" role="status">
            ${
              this.mustAnswer
                ? html`<h2>${title}</h2>
                    ${progress({ label: title, value: done, max: total, text: t('{count} of {total}', { count: done, total }) })}`
                : this.summary(total)
            }
          </div>
          ${
            this.mustAnswer
              ? nothing
              : html`<div class="modal-footer">
                  <button class="btn btn-primary" @click=${() => this.close()}>${t('Ok')}</button>
                </div>`
          }
        </div>
      </div>`
  }

  private summary(total: number) {
    // Of 3 failures with 1 unclear, the counts read 2 failed and 1 not known yet, while the list
    // below names all 3.
    const unclear = this.failures.filter(({ isUnclear }) => isUnclear).length
    return html`
      <h2>${t('Total Transactions')} - ${total}</h2>
      <p class="mb-0">${t(textMessages.messageTitle.success)} - ${this.successCount}</p>
      <p class=${unclear ? 'mb-0' : ''}>${t('Failed')}  - ${this.failures.length - unclear}</p>
      ${unclear ? html`<p>${t('Not known yet')} - ${unclear}</p>` : nothing}
      ${
        this.failures.length
          ? html`<ul class="list-group">
              ${this.failures.map(
                ({ record, reason }) => html`<li class="list-group-item px-0">
                  <span><b>${record.name}, ${unbroken(record.requestDescription)}</b><small>${reason}</small></span>
                </li>`,
              )}
            </ul>`
          : nothing
      }`
  }
}
