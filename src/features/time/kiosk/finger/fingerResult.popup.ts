import { after } from '#base/scope'
import { html, nothing, t, View } from '#frame/view'

interface Result {
  isGood: boolean
  name?: string
  message: string
  /** How long it stays by itself, in ms. */
  duration: number
}

/** Tells what came of a finger, and makes room for the next one by itself. */
export default class FingerResult extends View<Result> {
  override className = 'modal show d-block'
  override role = 'alertdialog'

  override init() {
    after(this.options.duration, () => this.close(), this.signal)
  }

  override render() {
    const { isGood, name, message } = this.options
    this.ariaLabel = message
    return html`
      <div class="modal-dialog modal-dialog-centered">
        <div class="modal-content">
          <div class="modal-body state d-flex flex-column">
            ${
              isGood
                ? html`<span class="icon bg-success-subtle text-success-emphasis"><i class="bi bi-check-lg"></i></span>`
                : html`<span class="icon bg-danger-subtle text-danger-emphasis"><i class="bi bi-x-lg"></i></span>`
            }
            ${name ? html`<h2>${name}</h2>` : nothing}
            <p>${message}</p>
          </div>
          <div class="modal-footer">
            <button class="btn btn-primary" @click=${() => this.close()}>${t('Okay')}</button>
          </div>
        </div>
      </div>`
  }
}
