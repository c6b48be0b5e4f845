/*
 * Offers the change of password as a whole page, with the fields and the sending left to
 * PasswordChange.
 */
import { trackView } from '#device/analytics'
import { html, t, View } from '#frame/view'
import { submitting } from '#ui/form'
import { PasswordChange } from './changePassword'

export default class ChangePassword extends View {
  private entry = new PasswordChange(this)

  override init() {
    trackView('change_password')
  }

  private submit = async () => {
    await this.entry.change()
    // The user may have left during the request or the message after it; going back then would
    // leave the wrong page.
    if (!this.signal.aborted) history.back()
  }

  override render() {
    return html`
      <main class="app-main">
        <form class="form" id="changePasswordForm" novalidate @submit=${submitting(this.submit)}>${this.entry.fields()}</form>
      </main>
      <section class="app-actions">
        <button class="btn btn-primary w-100" form="changePasswordForm">${t('Change password')}</button>
      </section>`
  }
}
