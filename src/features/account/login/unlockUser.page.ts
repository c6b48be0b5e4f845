/*
 * Unlocks a login in two steps: a date of birth brings a one-time password, and that password then
 * lifts the lock. Render shows the second form once sent holds a text. Both requests name the same
 * user, taken from sessionVars.unlockUser, which has to be filled before navigating here. A
 * success replaces this page with the login screen, while a refusal leaves the second form in
 * place for another try.
 */
import { textMessages } from '#base/texts'
import { sessionVars } from '#base/vars'
import { navigate } from '#frame/pages'
import { tell } from '#frame/popups'
import { html, state, t } from '#frame/view'
import { somethingWrong } from '#server/errors'
import { Form, submitting } from '#ui/form'
import { HandedPage } from '#ui/handedPage'
import { OneTimePassword } from '#ui/oneTimePassword'
import { sendAll } from '#ui/sending'
import { sendUnlockOTP, type UnlockUser, verifyResetPasswordOTP } from './login.server'
import { loginPage, pastDate, withSlashes } from './loginPage'

declare global {
  interface SessionVars {
    /** Whose login is to be unlocked, as typed on the login screen. */
    unlockUser: UnlockUser
  }
}

const { messageTitle } = textMessages

/** Unlocks a login that too many wrong passwords have locked. */
export default class UnlockUserPage extends HandedPage<UnlockUser> {
  protected readonly given = sessionVars.unlockUser
  protected readonly list = 'user_login'
  private proof = new Form(this, { born: '' }, ({ born }) => ({
    born: !born && 'Please enter your date of birth.',
  }))
  /** Says where the one-time password went. */
  @state() private sent?: string
  /**
   * sendOtp is a field set further down, so the arrow looks it up only when called. Passing
   * this.sendOtp directly would pass undefined.
   */
  private otp = new OneTimePassword(this, () => this.sendOtp())

  private sendOtp = async () => {
    if (!this.proof.check()) return
    // If the request fails, this line throws before sent changes, so the form on show stays and
    // otp.sent() is not reached.
    this.sent = t(await sendUnlockOTP(this.handed, withSlashes(this.proof.values.born)))
    this.otp.sent()
  }

  private verify = async () => {
    const { isSaved, message } = await sendAll(this, () =>
      verifyResetPasswordOTP(this.handed, this.otp.value),
    )
    await tell(
      isSaved ? 'User has been unlocked successfully' : message || somethingWrong,
      isSaved ? messageTitle.success : messageTitle.ohSnapTitle,
    )
    if (isSaved) navigate(this.list, { replace: true })
  }

  override render() {
    return loginPage(
      t('Unlock my account'),
      this.sent !== undefined
        ? html`
            <form class="form" novalidate @submit=${submitting(this.verify)}>
              <p class="m-0">${this.sent}</p>
              ${this.otp.show()}
              <button class="btn btn-primary" id="verifyOtp">${t('Unlock')}</button>
            </form>`
        : html`
            <form class="form" novalidate @submit=${submitting(this.sendOtp)}>
              <p class="m-0">
                ${t('Enter your date of birth to unlock')} <b>${this.handed.employeeCode}</b>.
              </p>
              ${pastDate({ label: t('Date of birth'), ...this.proof.bind('born') })}
              <button class="btn btn-primary" id="verifyEmployees">${t('Send a one-time password')}</button>
            </form>`,
    )
  }
}
