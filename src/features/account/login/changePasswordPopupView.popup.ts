import { html, t, View } from '#frame/view'
import { sheet } from '#ui/sheet'
import { PasswordChange } from './changePassword'

/** The change of password over any page; gives true once it is done. */
export default class ChangePasswordPopup extends View<unknown, boolean> {
  private entry = new PasswordChange(this)

  override render() {
    return sheet(this, {
      title: t('Change password'),
      onSubmit: async () => {
        await this.entry.change()
        this.close(true)
      },
      body: this.entry.fields(),
      foot: html`<button class="btn btn-primary w-100">${t('Change password')}</button>`,
    })
  }
}
