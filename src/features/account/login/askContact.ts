/*
 * Shows one text field in a sheet and leaves the wording and the sending to the subclass, which
 * supplies texts and submit. What is typed goes into form, and nothing here calls its check before
 * submit runs.
 */
import { html, t, View } from '#frame/view'
import { field } from '#ui/field'
import { Form } from '#ui/form'
import { sheet } from '#ui/sheet'

/** A dialog that asks for the e-mail address or mobile number that the company has of somebody. */
export abstract class AskContact<Options = unknown> extends View<Options> {
  protected abstract texts: { title: string; text: string; action: string }
  protected abstract submit(): Promise<unknown>
  /**
   * Blanks alone count as empty: three spaces trim to nothing and get the message.
   */
  protected form = new Form(this, { contact: '' }, ({ contact }) => ({
    contact: !contact.trim() && 'Please enter your e-mail address or mobile number.',
  }))

  override init() {
    this.querySelector('input')?.focus()
  }

  override render() {
    const { title, text, action } = this.texts
    return sheet(this, {
      title,
      onSubmit: () => this.submit(),
      body: html`
        <p>${text}</p>
        ${field({
          label: t('E-mail address or mobile number'),
          autocomplete: 'email',
          autocapitalize: 'none',
          ...this.form.bind('contact'),
        })}`,
      foot: html`<button class="btn btn-primary w-100">${action}</button>`,
    })
  }
}
