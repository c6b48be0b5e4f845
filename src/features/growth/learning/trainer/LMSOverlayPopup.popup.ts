import { html, t, View } from '#frame/view'
import { sheet } from '#ui/sheet'

/** Greets the trainer of a training that has not started yet. */
export default class LMSOverlayPopup extends View {
  override render() {
    return sheet(this, {
      title: t('Ready to begin?'),
      body: html`<p>
        ${t('Tap Start when your trainees are there. They are notified, and you can mark attendance and take photos.')}
      </p>`,
      foot: html`<button class="btn btn-primary w-100" @click=${() => this.close()}>${t('Go to the training')}</button>`,
    })
  }
}
