import { trackView } from '#device/analytics'
import { tell } from '#frame/popups'
import { html, type TemplateResult, t, View } from '#frame/view'
import type { Id } from '#server/read'
import { field } from '#ui/field'
import { Form } from '#ui/form'
import { sheet } from '#ui/sheet'
import type { Typing } from '#ui/typing'

interface Options {
  /** A remark that waits is for this request alone. */
  requestId: Id
  title?: string
  /** Says what is about to be cancelled. */
  details: string | TemplateResult
  /** Stays until the success has been read: for a caller that then leaves its page, which would close the message. */
  closesLast?: boolean
  isRemarkNeeded?: boolean
  /** Asks for a remark that is needed, in place of the usual words. */
  whenRemarkMissing?: string
  /** Says how much of its length a remark has used. */
  counter?: (remark: string) => string
  /** What the remark lets in. */
  typing?: Typing
  /** Sends the cancellation, and gives the server's words. */
  cancel: (remark: string) => Promise<string>
}

/** Takes back a claim or another request of the user's own. Gives true once it is cancelled. */
export default class CancelClaim extends View<Options, true> {
  private form = new Form(this, { remark: '' }, ({ remark }) => ({
    remark:
      this.options.isRemarkNeeded &&
      !remark.trim() &&
      (this.options.whenRemarkMissing ?? 'Please enter a remark'),
  }))

  override init() {
    trackView('CancelAppliedTransaction', 'cancelTransaction')
  }

  private cancelClaim = async () => {
    const message = await this.form.send(({ remark }) => this.options.cancel(remark.trim()))
    if (!this.options.closesLast) this.close(true)
    await tell(message || 'The request has been cancelled.', 'Success')
    this.close(true)
  }

  override render() {
    const { title = t('Cancel claim'), details, typing, counter } = this.options
    const note = counter?.(this.form.values.remark)
    return sheet(this, {
      title,
      body: html`
        <div class="box">${details}</div>
        ${field({ label: t('Remarks'), type: 'textarea', typing, note, ...this.form.bind('remark') })}`,
      foot: html`<div class="d-flex gap-2">
        <button class="btn btn-light flex-fill" type="button" @click=${() => this.close()}>${t('Keep it')}</button>
        <button class="btn btn-danger flex-fill">${t('Cancel it')}</button>
      </div>`,
      onSubmit: this.cancelClaim,
    })
  }
}
