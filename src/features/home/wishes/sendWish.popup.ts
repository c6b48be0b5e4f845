import { alert } from '#frame/popups'
import { textMessages } from '#frame/texts'
import { toastrMessage } from '#frame/toast'
import { html, nothing, state, t, View } from '#frame/view'
import { track } from '#session/analytics'
import { field } from '#ui/field'
import { sheet } from '#ui/sheet'
import { sendWishEmail } from './wishes.server'

declare global {
  interface Popups {
    sendWish: SendWish
  }
}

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
}

const toHTML = (text: string) => {
  const element = document.createElement('p')
  element.textContent = text
  return element.innerHTML.replaceAll('\n', '<br/>')
}

export default class SendWish extends View<Options> {
  @state() private subject = ''
  @state() private text = ''

  override willUpdate() {
    if (this.hasUpdated) return
    this.subject = this.options.subject
    this.text = this.options.emailBody
  }

  private async send() {
    const { receiverEmployeeCode, toEmail, senderEmail, WishType } = this.options
    const { code, message } = await sendWishEmail({
      receiverEmployeeCode,
      toEmail,
      senderEmail,
      wishType: WishType,
      subject: this.subject,
      emailBody: this.text,
      emailHTMLBody: toHTML(this.text),
    })
    if (code === 0)
      return alert({
        title: t(textMessages.messageTitle.errorTitle),
        message: t(message || 'Unable to send email, please try again.'),
      })
    track('wished', 'wished', `type_${WishType}`)
    this.close()
    toastrMessage({ type: 'success', message: t('Message sent successfully.') })
  }

  override render() {
    const { toEmail, isAddressShown, editable } = this.options
    return sheet(this, {
      title: t('Send a wish'),
      body: html`
        ${
          isAddressShown
            ? field({ id: 'wishTo', label: t('To'), value: toEmail.toLowerCase(), isReadonly: true })
            : nothing
        }
        ${field({
          id: 'wishSubject',
          label: t('Subject'),
          value: this.subject,
          onInput: subject => {
            this.subject = subject
          },
        })}
        ${field({
          id: 'wishMessage',
          label: t('Message'),
          type: 'textarea',
          value: this.text,
          isDisabled: !editable,
          onInput: text => {
            this.text = text
          },
        })}`,
      foot: html`<button class="btn btn-primary w-100" ?disabled=${!this.text.trim()}>${t('Send')}</button>`,
      onSubmit: () => this.send(),
    })
  }
}
