/*
 * Asks for the declarations before a pledge is sent, and keeps Confirm disabled until they are
 * made. The opener goes on only if it receives true.
 */
import { richText } from '#frame/richText'
import { html, nothing, t, View } from '#frame/view'
import { Declarations } from '#ui/declarations'
import { sheet } from '#ui/sheet'

/** A title that begins so is markup. */
const markup = 'Code5'

/** Gives true once all three declarations are made. */
export default class PledgeConfirmation extends View<{ title: string }, true> {
  private declarations = new Declarations(this, () => [
    t('I make this pledge of my own free will, and for no reward.'),
    t('I will tell my family of my wish to donate.'),
    t('I agree that the bank keeps my pledge and names me among its donors.'),
  ])

  override render() {
    const { title } = this.options
    // "Code5<em>Sure?</em>" puts the standard title at the top and "<em>Sure?</em>" in the body,
    // through `richText`. Any other title is shown as the sheet's own.
    const isMarkup = title.startsWith(markup)
    return sheet(this, {
      title: isMarkup ? t('Organ Donation Pledge') : title,
      body: html`${isMarkup ? html`<div class="mb-3">${richText(title.slice(markup.length))}</div>` : nothing}
      <p>${t('A pledge cannot be taken back in this app.')}</p>
      ${this.declarations.show()}`,
      foot: html`<button class="btn btn-primary w-100" ?disabled=${!this.declarations.areMade} @click=${() => this.close(true)}>
        ${t('Confirm')}
      </button>`,
    })
  }
}
