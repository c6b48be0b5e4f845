/*
 * Draws one separation form with its buttons and sends what was entered; formName picks its rules
 * out of kinds. The form object is made once the details and the field configuration have both
 * arrived, and it then holds the entries for the life of the page. Whether it can still be changed
 * depends on a successful send from this page, on what the record says is filed and, for a
 * decision, on what the server says of the card. A submit passes the checks before it is sent,
 * while a decision reaches the same send through sendDecision.
 */
import { textMessages } from '#base/texts'
import { recount } from '#features/approvals/decide'
import { dropEntered } from '#frame/entered'
import { confirm } from '#frame/popups'
import { html, nothing, state, t } from '#frame/view'
import { somethingWrong } from '#server/errors'
import { sendAll } from '#ui/sending'
import { emptyState, Fetched, failedLine, failedState, loadingRows } from '#ui/states'
import { cardOf, checkIsInitiateFlow } from '../flow'
import { showAlertDialog, unknownSeparation } from '../parts'
import type { SeparationDetails } from '../separation.server'
import { type Part, SeparationPage } from '../separationPage'
import { renderDynamicFields } from './controls'
import { SeparationForm } from './form'
import { isSeparationWaiting, submitForm } from './forms.server'
import { kinds } from './kinds'
import { validateSubmitDetails } from './serverChecks'

/** 1 accepts, 2 rejects. */
export type SeparationDecision = 1 | 2

const { messageTitle, messageButton } = textMessages

/** A page with one of the forms, its buttons and its submit. */
export abstract class FormPage extends SeparationPage {
  private form?: SeparationForm
  private isBusy = false
  @state() private isSent = false

  /** Whether the card's request still waits for the user. Where the server doesn't say, the card does. */
  private readonly status = new Fetched(this, async () => {
    const card = cardOf(this.flow)
    // Without a card the status stays undefined, which keeps a decision form closed, since isOpen
    // wants it to be true.
    if (!card) return
    return (
      (await isSeparationWaiting(this.statusQuestion(card.id))) ?? card.approvalStatusString === 'Pending'
    )
  })

  protected statusQuestion(notificationId: string | number): object {
    return { notificationId }
  }

  /** What Accept and Reject do, on the forms that have them. */
  protected decide?(form: SeparationForm, decision: SeparationDecision): Promise<void>

  private lacksResignation({ fieldData }: SeparationDetails) {
    // Zero means that the record was read and nothing is filed. An undefined id means that nothing
    // is known, and that case is left to isUnknown.
    return !!kinds[this.formName].takesBack && fieldData.id === 0
  }

  /** Only a record says whether anything has been filed. */
  private isUnknown(details: SeparationDetails) {
    return details[kinds[this.formName].record].id === undefined
  }

  protected override willUpdate() {
    const [details, configuration] = [this.details.value, this.configuration.value]
    // The form waits for both replies, for at least one field and for an empty error list. A form
    // that exists already isn't touched by this return.
    if (!details || !configuration?.fields.length || details.errorList.length) return
    // Assigned only while there is none: a new form on a later update would lose what the user has
    // typed.
    if (!this.lacksResignation(details) && !this.isUnknown(details))
      this.form ??= new SeparationForm(this, this.flow, kinds[this.formName], configuration, details)
    if (this.isSettled) dropEntered(this)
  }

  /** Filed or decided already, maybe by a try that had no clear answer. */
  private get isSettled() {
    const { buttons, record } = kinds[this.formName]
    // Compared with false on purpose: while the status is undefined the decision isn't settled,
    // merely not open yet. For the 'whileNew' forms a record id of 0 leaves the form open and an
    // id such as 17 settles it. An 'always' form settles only for want of a resignation.
    if (buttons === 'decision') return this.status.value === false
    const details = this.details.value
    return !!details && (this.lacksResignation(details) || (buttons === 'whileNew' && !!details[record].id))
  }

  /** Whether the form can be changed and sent. */
  protected get isOpen() {
    if (!this.form || this.isSent || this.isSettled) return false
    return this.form.kind.buttons !== 'decision' || !!this.status.value
  }

  protected async agrees(...question: string[]) {
    const title = t(messageTitle.ohSnapTitle)
    const message = question.map(text => t(text)).join('\n')
    // Gives a plain boolean, so a subclass can stop on false. Each text is translated by itself
    // and gets its own line.
    return !!(await confirm({ title, message, btnText: t(messageButton.ok) }))
  }

  private async send({ kind, body, endInWords }: SeparationForm, more: object) {
    // Later spreads win: `more` replaces an entry of the same name, and employeeCode comes last so
    // that neither can replace it.
    const outcome = await sendAll(this, () =>
      submitForm(kind.submitKey, { ...body, ...more, employeeCode: this.employeeCode }),
    )
    const { isSaved, fieldError } = outcome
    // A colleague may have decided.
    if (!isSaved) this.status.load()
    if (isSaved) {
      // Set before the dialog opens, so the fields are closed and the buttons gone while the
      // message is still up. The page is left only after the dialog has been answered.
      this.isSent = true
      recount()
      // HrRevoke finds its text in `msg`, the other kinds in `message`; an empty one gives way to
      // the general sentence.
      const message = outcome[kind.successIn ?? 'message'] || t('Your details have been sent.')
      await showAlertDialog([message, ...(kind.notice === 'filing' ? endInWords : [])].join('\n'))
      this.leave()
    } else if (fieldError) {
      const message = `${t('For')} ${fieldError.field.toLowerCase()} ${fieldError.errorMessage}`
      await showAlertDialog(message, messageTitle.validationTitle)
    } else await showAlertDialog(outcome.message || t(somethingWrong))
  }

  protected sendDecision(form: SeparationForm, approvedStatus: SeparationDecision, more?: object) {
    // The card is there whenever a decision button can be tapped: the buttons need a status of
    // true, and without a card the status never gets a value.
    const { id, requestId } = cardOf(this.flow)!
    return this.send(form, { ...more, approvedStatus, notificationId: id, requestId })
  }

  private async submit(form: SeparationForm) {
    if (await validateSubmitDetails(form))
      await this.send(form, { isInitiated: checkIsInitiateFlow(this.flow) })
  }

  /** A tap on any button does nothing while the one before is still at work. */
  private async alone(action: () => unknown) {
    if (this.isBusy) return
    // An ordinary field is enough, as nothing is drawn from it. The finally block frees the
    // buttons again even when the action throws or the user declines a question.
    this.isBusy = true
    try {
      await action()
    } finally {
      this.isBusy = false
    }
  }

  protected content(details: SeparationDetails): Part {
    const { value, error, load } = this.configuration
    // The order of these returns counts. A missing resignation and an unknown record are told
    // before the state of the configuration, so that the last test, for a missing form, is reached
    // only with a known record and a configuration that has arrived.
    if (this.lacksResignation(details)) return emptyState({ title: t('There is no resignation to revoke') })
    if (this.isUnknown(details)) return unknownSeparation(this.details)
    if (error) return failedState(error, load)
    if (!value) return loadingRows()
    if (!this.form)
      return emptyState({ title: t('This form has no fields'), text: t('Please ask your HR team.') })
    // True when the card was still pending as it was opened but the server says otherwise, for
    // instance because a colleague decided in between. An undefined status doesn't count.
    const isDecided = cardOf(this.flow)?.approvalStatusString === 'Pending' && this.status.value === false
    return html`${failedLine(this.status, t('Could not check whether this request is waiting for you'))}
    ${isDecided ? html`<p class="box">${t('This request is no longer waiting for you.')}</p>` : nothing}
    ${renderDynamicFields(this.form, this.isOpen)}`
  }

  protected override actions() {
    const { form } = this
    if (!form || !this.isOpen) return nothing
    // All buttons share one lock through `alone`: during a submit, Cancel is ignored as well as a
    // second tap on Submit.
    const button = (className: string, label: string, action: () => unknown) =>
      html`<button class="btn ${className} flex-fill" @click=${() => this.alone(action)}>${t(label)}</button>`
    return html`<div class="app-actions d-flex gap-2">
      ${
        form.kind.buttons === 'decision'
          ? [
              button('btn-light', 'Reject', () => this.decide?.(form, 2)),
              button('btn-primary', 'Accept', () => this.decide?.(form, 1)),
            ]
          : [
              button('btn-light', 'Cancel', () => this.leave()),
              button('btn-primary', 'Submit', () => this.submit(form)),
            ]
      }
    </div>`
  }
}
