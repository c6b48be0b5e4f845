import { html, nothing, type TemplateResult, t, View } from './view'

export interface UpgradeAppOptions {
  Title: string
  /** Plain text, or a template where a part is bold. */
  Message: string | TemplateResult
  /** true: nothing goes on without it; false: may be declined; 3: stays, without a button; 6: one button. */
  forceUpgrade: boolean | 3 | 6
  buttonText?: string
  callBackFunction?: () => void
}

/** A message that covers everything: an update, or a rule of the company that stops the app. */
export default class UpgradeApp extends View<UpgradeAppOptions> {
  override className = 'modal show d-block'
  override role = 'alertdialog'

  get mustAnswer() {
    return this.options.forceUpgrade !== false
  }

  private act() {
    if (!this.mustAnswer || this.options.forceUpgrade === 6) this.close()
    this.options.callBackFunction?.()
  }

  override render() {
    const { Title, Message, forceUpgrade, buttonText } = this.options
    this.ariaLabel = Title
    this.ariaDescription = typeof Message === 'string' ? Message : null
    return html`
      <div class="modal-dialog modal-dialog-centered">
        <div class="modal-content">
          <div class="modal-body">
            <h2>${Title}</h2>
            <p>${Message}</p>
          </div>
          ${
            forceUpgrade === 3
              ? nothing
              : html`<div class="modal-footer">
                  ${
                    forceUpgrade === false
                      ? html`<button class="btn btn-light" @click=${() => this.close()}>${t('Later')}</button>`
                      : nothing
                  }
                  <button class="btn btn-primary" @click=${this.act}>${buttonText ?? t('Update')}</button>
                </div>`
          }
        </div>
      </div>`
  }
}
