/*
 * Shows a PIN pad whose full entry goes to whichever purpose is chosen at that moment: signing in,
 * showing the ID card or sending a punch. The pad calls use(), which runs the purpose's own
 * function and afterwards returns to signing in. A punch differs, as its failure keeps both the
 * purpose and the typed PIN for another try. If the server reports the PIN as locked, the phone
 * forgets its user and the owner of the view is told.
 */
import { sessionVars } from '#base/vars'
import { navigate } from '#frame/pages'
import { showPopup } from '#frame/popups'
import { view } from '#frame/slot'
import { toastAlert } from '#frame/toast'
import { html, nothing, type OptionsOf, state, type TemplateResult, t, View } from '#frame/view'
import { type BoundUser, forgetBoundUser } from '#session/boundUser'
import { positionFor } from '#session/position'
import { PinPad } from '#ui/pinPad'
import { generateDigitalIdWithQP } from './login.server'
import { placeFields } from './signIn'
import { signInByPin } from './ways'

interface Options {
  company: string
  user: BoundUser
  /** The phone knows nobody any more. */
  onUnbound: () => void
}

interface Purpose {
  title: string
  use: (pin: string) => unknown
  /** A failure leaves it chosen, and the pad as it is. */
  outlastsFailure?: boolean
}

/** What the server says of a PIN that was mistyped too often. */
const locked = 'Your PIN is locked, Please reset PIN to process.'

/** The PIN of the phone's own user: signs in, unless something else was chosen first. */
export default class QuickPin extends View<Options> {
  /**
   * Must stand before the purpose field, which takes this object as its first value. The render
   * method compares with this same object to decide whether the way back to signing in is needed.
   */
  private signsIn: Purpose = { title: t('Your PIN to sign in'), use: pin => this.signIn(pin) }
  @state() private purpose = this.signsIn
  private pad = new PinPad(this, pin => this.use(pin))

  private async use(pin: string) {
    // Read before the wait, so that the failure rule belongs to the purpose that was started, even
    // if another is chosen meanwhile.
    const { use, outlastsFailure } = this.purpose
    try {
      await use(pin)
    } catch (error) {
      if (!outlastsFailure) this.choose(this.signsIn)
      // Thrown on after the reset, so that the pad's caller still learns of the failure.
      throw error
    }
    this.choose(this.signsIn)
  }

  private async signIn(pin: string) {
    const { company, user, onUnbound } = this.options
    // Any reply but the exact text for a locked PIN ends here.
    if ((await signInByPin(company, user.code, pin)) !== locked) return
    await forgetBoundUser()
    onUnbound()
  }

  private async showIdentity(QuickPin: string) {
    const { company, user } = this.options
    const place = placeFields(await positionFor('id'))
    const { Code, Message, Response } = await generateDigitalIdWithQP(company, user.code, {
      QuickPin,
      ...place,
    })
    // A good code with an empty list of cards counts as a failure too, so the popup opens with at
    // least one entry.
    if (Code !== 1 || !Response.digitalIdData.length)
      return toastAlert(t(Message || 'Something went wrong, please try again.'), 7000)
    sessionVars.digitalIDInformation = Response
    await showPopup('digitalIdCard')
  }

  private askPin: OptionsOf<Views['punchFromLogin']>['askPin'] = (title, use) => {
    // The function that asked gets a way to clear the pad itself, because a failure doesn't clear
    // it here.
    this.purpose = { title, use: pin => use(pin, () => this.pad.clear()), outlastsFailure: true }
    // A punch that did not go out has left its PIN.
    if (this.pad.isFull) this.use(this.pad.value)
  }

  private choose(purpose: Purpose) {
    // Digits typed for one purpose must not count towards the next.
    this.pad.clear()
    this.purpose = purpose
  }

  override render(): TemplateResult {
    const { company, user } = this.options
    return html`
      <div class="form">
        <p class="text-center m-0" aria-live="polite">${this.purpose.title}</p>
        ${this.pad.show()}
        ${user.isPensioner ? nothing : view('punchFromLogin', { companyCode: company, employeeCode: user.code, askPin: this.askPin })}
        <div class="d-flex justify-content-between">
          <button
            class="btn btn-link"
            @click=${() => this.choose({ title: t('Your PIN to show your ID card'), use: pin => this.showIdentity(pin) })}
          >
            ${t('ID card')}
          </button>
          ${this.purpose === this.signsIn ? nothing : html`<button class="btn btn-link" @click=${() => this.choose(this.signsIn)}>${t('Sign in')}</button>`}
          <button class="btn btn-link" @click=${() => navigate('setQuickPin')}>${t('Forgot PIN?')}</button>
        </div>
      </div>`
  }
}
