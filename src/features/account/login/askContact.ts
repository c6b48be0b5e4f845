import { html, state, t, View } from '#frame/view'
import { field } from '#ui/field'
import { sheet } from '#ui/sheet'

/** A dialog that asks for the e-mail address or mobile number that the company has of somebody. */
export abstract class AskContact<Options = unknown> extends View<Options> {
  protected abstract texts: { title: string; text: string; action: string }
  protected abstract send(contact: string): Promise<unknown>
  @state() protected contact = ''
  @state() private error = ''

  override init() {
    this.querySelector('input')?.focus()
  }

  private async submit() {
    const contact = this.contact.trim()
    if (contact) await this.send(contact)
    else this.error = t('Please enter your e-mail address or mobile number.')
  }

  override render() {
    const { title, text, action } = this.texts
    return sheet(this, {
      title,
      onSubmit: () => this.submit(),
      body: html`
        <p>${text}</p>
        ${field({
          id: 'contact',
          label: t('E-mail address or mobile number'),
          value: this.contact,
          error: this.error,
          autocomplete: 'email',
          autocapitalize: 'none',
          onInput: text => {
            this.contact = text
            this.error = ''
          },
        })}`,
      foot: html`<button class="btn btn-primary w-100">${action}</button>`,
    })
  }
}
