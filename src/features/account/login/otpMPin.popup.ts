import { getCompanyCode, getEmployeeCode } from '#base/identity'
import { user } from '#base/user'
import { toastrMessage } from '#frame/toast'
import { html, t, View } from '#frame/view'
import { NewPinPad } from '#ui/pinPad'
import { sheet } from '#ui/sheet'
import { savePin } from './savePin'

interface Options {
  source: 'mpin' | 'fromLoginPensioner'
}

/** Sets the PIN with which the signed-in user signs in on this phone; gives true once it is set. */
export default class OtpMPin extends View<Options, boolean> {
  private pad = new NewPinPad(this, pin => this.save(pin))

  private async save(pin: string) {
    try {
      await savePin(getCompanyCode(), getEmployeeCode(), pin, { Token: user!.authToken! })
      toastrMessage({ type: 'success', message: t('Your M-PIN is set. Sign in with it from now on.') })
      this.close(true)
    } finally {
      this.pad.clear()
    }
  }

  override render() {
    return sheet(this, { title: t('M-PIN Setup'), body: html`<div class="form">${this.pad.show()}</div>` })
  }
}
