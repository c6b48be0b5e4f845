/*
 * Asks for a declaration in a sheet and closes with true when Ok is pressed. Ok stays disabled
 * until `Declarations` reports everything ticked, so the caller can take true as consent.
 */
import { html, t, View } from '#frame/view'
import { Declarations } from '#ui/declarations'
import { sheet } from '#ui/sheet'

const declaration =
  'I declare that I have incurred these expenses in the month claimed, and that I have not claimed them before.'

/** Gives true once the declaration is made. */
export default class ThreeinoneConfirmationPopup extends View<unknown, true> {
  /**
   * One text makes one tick, and `areMade` rests on that alone.
   */
  private declarations = new Declarations(this, () => [t(declaration)])

  override render() {
    return sheet(this, {
      title: t('Please Confirm'),
      body: this.declarations.show(),
      foot: html`<button class="btn btn-primary w-100" ?disabled=${!this.declarations.areMade} @click=${() => this.close(true)}>
        ${t('Ok')}
      </button>`,
    })
  }
}
