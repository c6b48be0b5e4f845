/*
 * Asks HR for the words of a reminder and hands them to the caller's send. init fills in a
 * suggestion, the form checks both fields, and the popup closes with true once send has succeeded.
 * It makes no request of its own: how the reminder goes out is the caller's matter.
 */
import { html, t, View } from '#frame/view'
import type { Id } from '#server/read'
import { field } from '#ui/field'
import { Form } from '#ui/form'
import { sheet } from '#ui/sheet'
import type { AwardApprover } from '../awards.server'

interface Options {
  /** What was typed waits for this award or nomination, and these people alone. */
  badgeId: Id
  nomineeId?: Id
  /** The award, and the nomination where it is about one. */
  about: string
  people: AwardApprover[]
  /** The popup stays, with what was typed, unless this succeeds. */
  send: (words: { subject: string; description: string }) => Promise<unknown>
}

export default class ConfirmReminder extends View<Options, boolean> {
  /**
   * A check gives false where a field is fine and the complaint where it is not; blanks alone
   * count as missing.
   */
  private form = new Form(this, { subject: '', description: '' }, ({ subject, description }) => ({
    subject: !subject.trim() && 'Please enter a subject.',
    description: !description.trim() && 'Please enter a description.',
  }))

  override init() {
    this.form.preset({
      subject: t('Your vote, please'),
      description: t('{names}: please vote in the Award dashboard.', { names: this.options.about }),
    })
  }

  private send = async () => {
    await this.form.send(({ subject, description }) =>
      this.options.send({ subject: subject.trim(), description: description.trim() }),
    )
    // A failing send throws past this line, so the popup does not give true for a reminder that
    // did not go out.
    this.close(true)
  }

  override render() {
    const names = this.options.people.map(one => one.approverName)
    return sheet(this, {
      title: t('Enter reminder subject and description?'),
      body: html`
        <p class="box"><span><small>${t('To', 'a person')}</small>${names.join(', ')}</span></p>
        ${field({ label: t('Subject'), maxLength: 100, ...this.form.bind('subject') })}
        ${field({ label: t('Description'), type: 'textarea', maxLength: 500, ...this.form.bind('description') })}`,
      foot: html`<button class="btn btn-primary w-100">${t('Send reminder')}</button>`,
      onSubmit: this.send,
    })
  }
}
