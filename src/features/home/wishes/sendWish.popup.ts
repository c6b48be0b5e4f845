/*
 * Shows a sheet with a prepared greeting, lets the user edit it and mails it. The options fill the
 * form once, before the first render; sending takes the texts from the form and the addresses from
 * the options. Only a saved reply closes the popup with true, which is what makes the caller mark
 * the wish as sent.
 */
import { textMessages } from '#base/texts'
import { track } from '#device/analytics'
import { tell } from '#frame/popups'
import { toastrMessage } from '#frame/toast'
import { html, nothing, t, View } from '#frame/view'
import { field } from '#ui/field'
import { Form } from '#ui/form'
import { sheet } from '#ui/sheet'
import { sendWishEmail } from './wishes.server'

interface Options {
  toEmail: string
  isAddressShown: boolean
  senderEmail: string
  WishType: string
  subject: string
  emailBody: string
  receiverEmployeeCode: string
  /** Whether the user may change the message. */
  editable: boolean
  /** The day that is celebrated, where it is yet to come. */
  celebratesOn: string
}

/**
 * Escapes first and adds the breaks after, or the breaks would be escaped too: "a <b>" and "c" on
 * two lines become "a &lt;b&gt;<br/>c".
 */
const toHTML = (text: string) => {
  const element = document.createElement('p')
  element.textContent = text
  return element.innerHTML.replaceAll('\n', '<br/>')
}

/** Gives true once the wish is sent. */
export default class SendWish extends View<Options, boolean> {
  private form = new Form(this, { subject: '', emailBody: '' }, ({ emailBody }) => ({
    emailBody: !emailBody.trim() && 'Please write a message.',
  }))

  /**
   * Runs before each render, but fills the form only ahead of the first one; a later reset would
   * overwrite what the user has typed.
   */
  override willUpdate() {
    if (!this.hasUpdated)
      this.form.reset({ subject: this.options.subject, emailBody: this.options.emailBody })
  }

  private async send() {
    const { receiverEmployeeCode, toEmail, senderEmail, WishType } = this.options
    const { isSaved, message } = await this.form.send(({ subject, emailBody }) =>
      sendWishEmail({
        receiverEmployeeCode,
        toEmail,
        senderEmail,
        wishType: WishType,
        subject,
        emailBody,
        emailHTMLBody: toHTML(emailBody),
      }),
    )
    // The popup stays open with its text after a refusal, so the user can send again. An empty
    // message from the server falls back to the fixed one.
    if (!isSaved)
      return tell(message || 'Unable to send email, please try again.', textMessages.messageTitle.errorTitle)
    track('wished', 'wished', `type_${WishType}`)
    this.close(true)
    toastrMessage({ type: 'success', message: t('Message sent successfully.') })
  }

  override render() {
    const { toEmail, isAddressShown, editable, celebratesOn } = this.options
    return sheet(this, {
      title: t('Send a wish'),
      body: html`
        ${
          isAddressShown
            ? field({
                id: 'wishTo',
                label: t('To', 'a person'),
                value: toEmail.toLowerCase(),
                isReadonly: true,
              })
            : nothing
        }
        ${field({ label: t('Subject'), ...this.form.bind('subject') })}
        ${field({ label: t('Message'), type: 'textarea', isDisabled: !editable, ...this.form.bind('emailBody') })}
        ${celebratesOn ? html`<p class="box">${t('It is mailed at once, not on {day}.', { day: celebratesOn })}</p>` : nothing}`,
      foot: html`<button class="btn btn-primary w-100">${t('Send')}</button>`,
      onSubmit: () => this.send(),
    })
  }
}
