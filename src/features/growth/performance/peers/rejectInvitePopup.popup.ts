/*
 * Lets the user turn down one received invitation to give feedback. The fetched reasons fill the
 * radio buttons, the form holds the choice and checks it, and submitting sends it with the
 * invitation before the sheet closes.
 */
import { html, t, View } from '#frame/view'
import type { Id } from '#server/read'
import { radios } from '#ui/choices'
import { Form } from '#ui/form'
import { sheet } from '#ui/sheet'
import { Fetched } from '#ui/states'
import { mayChange } from '../shared/guard'
import {
  choosable,
  getRejectReasons,
  needsReason,
  type ReceivedInvite,
  rejectFeedbackRequest,
} from './peers.server'

export default class RejectInvite extends View<{ invite: ReceivedInvite }, true> {
  private reasons = new Fetched(this, getRejectReasons)
  /**
   * No choice is a fault only where `needsReason` says so for the reasons loaded.
   */
  private form = new Form(this, { reason: '' as Id }, ({ reason }) => ({
    reason: !reason && needsReason(this.reasons.value) && 'Select a reason.',
  }))

  /**
   * Without the right to change feedback the patch is empty, so the earlier choice stays.
   */
  private selectReasonForRejection = (reason: Id) => this.form.set(mayChange('feedback') ? { reason } : {})

  private reject = async () => {
    if (!mayChange('feedback')) return
    await this.form.send(({ reason }) => rejectFeedbackRequest(this.options.invite, reason))
    // Waits for the sending, and hands `true` to whoever opened the sheet.
    this.close(true)
  }

  override render() {
    return sheet(this, {
      title: t('Reject the invitation?'),
      body: this.reasons.show(
        reasons =>
          radios({
            label: t('Reason'),
            choices: choosable(reasons),
            ...this.form.bind('reason'),
            onChange: this.selectReasonForRejection,
          }),
        { empty: { title: t('Feedback rejection master not found. Please connect with HR admin.') } },
      ),
      foot: html`<button class="btn btn-danger w-100">${t('Reject')}</button>`,
      onSubmit: this.reject,
    })
  }
}
