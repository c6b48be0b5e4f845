/*
 * Draws a message box whose icon, title, text and second button appear only where the options give
 * them. Pressing a button closes the view with "main" or "second", which is the result the opener
 * receives. The look of the icon and the texts for screen readers are worked out anew at each
 * drawing.
 */
import type { TemplateResult } from 'lit'
import { lines } from '#base/lines'
import { html, nothing, t, View } from './view'

export interface AlertOptions {
  title?: string
  message?: string
  /** The main button's label, "Ok" unless given. */
  btnText?: string
  /** Its presence shows a second button. */
  secondBtnTxt?: string
  icon?: TemplateResult
  /** Shows the icon in green. */
  isSuccess?: boolean
}

/** A message; gives the button that closed it. */
export class Alert extends View<AlertOptions, 'main' | 'second'> {
  override className = 'modal show d-block'
  override role = 'alertdialog'

  override render() {
    const { title, message, btnText = t('Ok'), secondBtnTxt, icon, isSuccess } = this.options
    const colours = isSuccess
      ? 'bg-success-subtle text-success-emphasis'
      : 'bg-warning-subtle text-warning-emphasis'
    // The title names the dialog and the message describes it. With a message alone, that becomes
    // the name and the description is null, so the same text isn't announced twice.
    this.ariaLabel = title || message || ''
    this.ariaDescription = (title && message) || null
    return html`
      <div class="modal-dialog modal-dialog-centered">
        <div class="modal-content">
          <div class="modal-body">
            ${icon ? html`<span class="icon ${colours}">${icon}</span>` : nothing}
            ${title ? html`<h2>${title}</h2>` : nothing}
            ${message ? html`<p>${lines(message)}</p>` : nothing}
          </div>
          <div class="modal-footer">
            ${
              secondBtnTxt
                ? html`<button class="btn btn-light" @click=${() => this.close('second')}>${secondBtnTxt}</button>`
                : nothing
            }
            <button class="btn btn-primary" @click=${() => this.close('main')}>${btnText}</button>
          </div>
        </div>
      </div>`
  }
}

export default Alert
