/*
 * Takes a scholarship application from its details through its documents to sending, in one popup
 * that subclasses complete with wording, approver fields and a list of steps. Leaving Details
 * saves a draft and keeps the returned id in `transactionId`; the documents, the preview and the
 * final send all work from that id. `leaveStep` picks the action by the current step, and `render`
 * passes on a next action only while the step has what it needs.
 */
import { oneAtATime } from '#base/oneAtATime'
import { Strings } from '#base/texts'
import { stepSheet } from '#features/bank/stepSheet'
import { toastAlert } from '#frame/toast'
import { html, state, type TemplateResult, t, View } from '#frame/view'
import type { Id } from '#server/read'
import { Declarations } from '#ui/declarations'
import { Following } from '#ui/following'
import { soon } from '#ui/states'
import { staying } from '#ui/staying'
import type { Steps } from '#ui/steps'
import { rejectionNote } from '../requests/rejection'
import { requestFacts } from '../requests/requestFacts'
import { getTransactionDetail } from '../requests/requests.server'
import type { ScholarshipDependant } from '../scholarship.server'
import { finalizeTransaction, saveTransaction } from './application.server'
import { type ApproverFields, approverStrip } from './approverStrip'
import { detailsFields } from './detailsFields'
import { DetailsStep } from './detailsStep'
import { DocumentsStep } from './documentsStep'
import { enteredBefore } from './enteredBefore'

/**
 * `steps.go` and the checks on `steps.current` use these names as plain strings, so a renamed step
 * must be changed there too. Preview has to stay last, because `isLast` is what selects the
 * preview and the sending.
 */
export const formSteps = ['Details', 'Documents', 'Preview'] as const

/** What differs between a new application and a draft that is taken up again. */
export interface ScholarshipKind {
  title: string
  approverFields: ApproverFields
  /** A file that was just attached can only be removed. */
  isNewFileFixed: boolean
}

const consent = 'I declare that these details are true, and I consent to their use for this scholarship.'

/** The application's form: its details become a draft, which gets its documents and is sent. */
export abstract class ApplicationPopup<Options> extends View<Options> {
  protected abstract readonly kind: ScholarshipKind
  /** `formSteps`, after any of the popup's own. */
  protected abstract readonly steps: Steps<string>

  @staying @state() protected dependant?: ScholarshipDependant
  /**
   * Unset until the details are first saved. A later save passes it along, so going back to
   * Details continues the same draft.
   */
  @staying @state() protected transactionId?: Id
  /**
   * An index into the transaction's approvers, so the first one is named at the start.
   */
  @state() private shownApprover = 0

  protected details = new DetailsStep(this, () => this.dependant)
  /**
   * What is known from the child's earlier application: its documents go to the documents step and
   * its rejection reason is shown above the form.
   */
  protected earlier = new Following(
    this,
    () => this.dependant,
    child => soon(enteredBefore(child), 10_000),
    { isOnce: true },
  )
  private documents = new DocumentsStep(
    this,
    () => this.transactionId,
    () => this.earlier.value?.documents,
  )
  /**
   * Gives no id before the last step, so the transaction is read only once the preview is reached.
   */
  private preview = new Following(this, () => this.steps.isLast && this.transactionId, getTransactionDetail)
  private consent = new Declarations(this, () => [t(consent)])

  /** Whatever made the draft, it is the list of requests that opens it again. */
  override recordName() {
    return this.transactionId ? `scholarship ${this.transactionId}` : undefined
  }

  /**
   * Without an application, something was wrong and the step stays. The consent is cleared after
   * each save, so that one given to earlier details doesn't carry over to changed ones.
   */
  private async saveDetails() {
    const application = await this.details.application()
    if (!application) return
    this.transactionId = await this.details.form.send(() => saveTransaction(application, this.transactionId))
    this.consent.clear()
    this.steps.go('Documents')
  }

  /**
   * Nothing is sent before the consent passes its check. A message from the server takes the place
   * of the default text.
   */
  private async finalize() {
    if (!this.consent.check(Strings.concentBoxAlertMsg)) return
    const message = await finalizeTransaction(this.transactionId!)
    toastAlert(t(message || 'Your request is sent.'))
    this.close()
  }

  protected async leaveStep(): Promise<unknown> {
    if (this.steps.current === 'Details') return this.saveDetails()
    if (this.steps.isLast) return this.finalize()
    return (await this.documents.check()) && this.steps.go('Preview')
  }

  private next = oneAtATime(() => this.leaveStep())

  private showApprover = (index: number) => {
    this.shownApprover = index
  }

  protected step(): TemplateResult {
    if (!this.steps.isLast)
      return html`${rejectionNote(this.earlier.value?.reason, 'Why the last request was rejected')}
        ${this.steps.current === 'Details' ? detailsFields(this.details) : this.documents.show(this.kind.isNewFileFixed)}`
    return this.preview.show(
      transaction => html`${requestFacts(this.transactionId!, transaction)}
        ${approverStrip(transaction.approvers, this.kind.approverFields, this.shownApprover, this.showApprover)}
        ${this.consent.show()}`,
    )
  }

  /**
   * The documents are checked on leaving their step, so they don't hold the button back here. The
   * last step waits for the preview, so nobody submits facts that aren't on screen yet.
   */
  private get isStepReady() {
    if (this.steps.current === 'Details') return !this.details.isLoading
    return !this.steps.isLast || !!this.preview.value
  }

  override render() {
    return stepSheet(this, this.steps, {
      title: t(this.kind.title),
      body: this.step(),
      nextText: t(this.steps.isLast ? 'Submit' : 'Next'),
      next: this.isStepReady ? this.next : undefined,
    })
  }
}
