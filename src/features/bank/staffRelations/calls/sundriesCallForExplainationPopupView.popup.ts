/*
 * Shows a call to the person who raises it, either as an editor or as a case to decide on. A row
 * without a status is a new call and a drafted one is resumed in the editor; otherwise the details
 * are shown with the buttons that the rules allow at the present time. Each change runs through
 * one path: check, confirm, send, then close with true, which tells the opener that the case has
 * changed.
 */
import { now } from '#base/clock'
import { textMessages } from '#base/texts'
import { mayDiscard } from '#frame/popups'
import { html, nothing, t, View } from '#frame/view'
import { select } from '#ui/choices'
import { Form } from '#ui/form'
import { checkReadable, sendAll } from '#ui/sending'
import { sheet } from '#ui/sheet'
import { Fetched } from '#ui/states'
import { button, buttonRow, isConfirmed } from '../../staffButtons'
import { CaseFile } from '../caseFile'
import { caseFacts, dateText, heading, personLine, personRow } from '../caseParts'
import { callBody } from './callBody'
import { CallEditor } from './callEditor'
import { callerActions, waitingExtension } from './callRules'
import {
  approveRejectExtensionRequest,
  type CallRow,
  getCallForExplanationDetails,
  type StaffCall,
  submitOrSaveRequestForCallExplanation,
  updateActionStatus,
  withdrawRequest,
} from './calls.server'

const drafted = 'Drafted Request'

const actions = ['Explanation accepted', 'Advisory issued', 'Warning issued', 'Disciplinary action initiated']

/** The calling side: it writes a call, decides on more time, and withdraws or closes it. */
export default class CallPopup extends View<{ row: CallRow }, boolean> {
  private editor = new CallEditor(this)
  private actionFile = new CaseFile(this)
  private closingForm = new Form(this, { action: '' }, ({ action }) => ({
    action: !action && 'Please select action first',
  }))

  /**
   * A new call has nothing to fetch and yields undefined. A draft goes into the editor as soon as
   * it arrives, before anything can be typed over it.
   */
  private call = new Fetched(
    this,
    async () => (this.row.status ? getCallForExplanationDetails(this.row) : undefined),
    { onAnswer: call => call?.status === drafted && this.editor.resume(call) },
  )

  private get row() {
    return this.options.row
  }

  /**
   * The popup closes only after the request has succeeded; if it throws, the popup stays open with
   * its entries for another attempt. The confirmation names the person and, where given, the
   * detail on a second line.
   */
  private async change(question: string, request: () => Promise<void>, detail?: string) {
    const about = [personLine(this.row), detail].filter(Boolean).join('\n')
    if (!(await isConfirmed(question, undefined, { about }))) return
    await request()
    this.close(true)
  }

  private async save(isDraft: boolean) {
    // A draft may be incomplete and only has to be readable, while a submission must pass all the
    // rules of the editor's form.
    if (!(isDraft ? checkReadable(this) : this.editor.form.check())) return
    await this.change(
      `Are you sure you want to ${isDraft ? 'save this request as a draft' : 'submit this request'}?`,
      () =>
        sendAll(this, () => submitOrSaveRequestForCallExplanation(this.row, this.editor.written, isDraft)),
      isDraft ? '' : this.editor.inWords,
    )
  }

  /** A final action that was chosen goes with the popup. */
  private async changeWithout(...change: Parameters<CallPopup['change']>) {
    // Withdrawing or deciding does not send the closing form, so the user first agrees to lose
    // what was entered there.
    if (await mayDiscard(this)) await this.change(...change)
  }

  /**
   * The confirmation names the day that will hold: with an expiry of 31-Dec-2026 and an extension
   * to 05-Jan-2027, approving shows the later day and rejecting the earlier one. Without a known
   * day the line is left out.
   */
  private async decide(call: StaffCall, isApproved: boolean) {
    const { extensionId = 0, expairyDate } = waitingExtension(call) ?? {}
    const [words, day] = isApproved
      ? ['More time until {day}', expairyDate]
      : ['The reply stays due by {day}', call.expiryDate]
    await this.changeWithout(
      `Are you sure you want to ${isApproved ? 'approve' : 'reject'} extension request ?`,
      () => approveRejectExtensionRequest(this.row.requestNo, extensionId, isApproved),
      day ? t(words, { day: dateText(day) }) : '',
    )
  }

  private withdraw = () =>
    this.changeWithout('Are you sure you want to withdraw this request?', () =>
      withdrawRequest(this.row.requestNo),
    )

  /**
   * Uses the plain change and not the one that discards, because the chosen action and its file
   * are exactly what is sent.
   */
  private closeRequest = async () => {
    if (!this.closingForm.check()) return
    await this.change(
      'Are you sure you want to close this request with selected action?',
      () =>
        this.closingForm.send(({ action }) =>
          updateActionStatus(this.row.requestNo, action, this.actionFile.sent),
        ),
      t(this.closingForm.values.action),
    )
  }

  private details = (call: StaffCall) => {
    const choices = actions.map(value => ({ value, label: t(value) }))
    return html`
      ${callBody(this.row.requestNo, call, 'Reason for Extension')}
      ${
        callerActions(call, now()).mayClose
          ? html`${heading('Final action')}
            ${select({ label: t('Action'), empty: t('Select'), choices, ...this.closingForm.bind('action') })}
            ${this.actionFile.show()}`
          : nothing
      }`
  }

  private caseButtons(call: StaffCall) {
    const { mayDecide, mayWithdraw, mayClose } = callerActions(call, now())
    return buttonRow(
      mayWithdraw && button('Withdraw', this.withdraw),
      mayClose && button('Close request', this.closeRequest, mayDecide ? 'other' : 'main'),
      mayDecide && button('Reject', () => this.decide(call, false), 'danger'),
      mayDecide && button('Approve', () => this.decide(call, true), 'main'),
    )
  }

  override render() {
    const { row } = this
    const call = this.call.value
    // While a draft is still loading this is false, so the loading state is shown and no button
    // could save an empty editor over it.
    const isWriting = !row.status || call?.status === drafted
    return sheet(this, {
      title: t(textMessages.messages.callForExplanationTitle),
      body: html`<div class="form">
        ${personRow(row)}
        ${row.emailId || row.mobileNo ? caseFacts({ 'E-mail': row.emailId, Mobile: row.mobileNo, Branch: row.branch }) : nothing}
        ${isWriting ? this.editor.show() : this.call.show(this.details)}
      </div>`,
      foot: isWriting
        ? buttonRow(
            button('Save as draft', () => this.save(true)),
            button('Submit', () => this.save(false), 'main'),
          )
        : call && this.caseButtons(call),
    })
  }
}
