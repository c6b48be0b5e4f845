import { trackView } from '#device/analytics'
import { html, t, View } from '#frame/view'
import { PasswordChange } from './changePassword'

declare global {
  interface Pages {
    changePassword: ChangePassword
  }
}

export default class ChangePassword extends View {
  private entry = new PasswordChange(this)

  override init() {
    trackView('change_password')
  }

  private async submit(event: Event) {
    event.preventDefault()
    await this.entry.change()
    if (!this.signal.aborted) history.back()
  }

  override render() {
    return html`
      <main class="app-main">
        <form class="form" id="changePasswordForm" novalidate @submit=${this.submit}>${this.entry.fields()}</form>
      </main>
      <section class="app-actions">
        <button class="btn btn-primary w-100" form="changePasswordForm">${t('Change password')}</button>
      </section>`
  }
}
