/*
 * Shows three fixed paragraphs on the order in which goals are set, approved and evaluated. It
 * takes no options and loads nothing, and its button closes the sheet without giving a value.
 */
import { html, t, View } from '#frame/view'
import { sheet } from '#ui/sheet'

/** Tells in short how goals are set and evaluated. */
export default class PmsNotePopupView extends View {
  override render() {
    return sheet(this, {
      title: t('Important note'),
      body: html`
        <p>${t('You set your goals and send them to your manager, who approves or returns them.')}</p>
        <p>${t('Later you evaluate them yourself, then your manager does, then the reviewer.')}</p>
        <p>${t('Each step is open only between the dates that your company has set for the chosen policy.')}</p>`,
      foot: html`<button class="btn btn-primary w-100" @click=${() => this.close()}>${t('Got it')}</button>`,
    })
  }
}
