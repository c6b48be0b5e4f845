import { textMessages } from '#base/texts'
import { vibrate } from '#device/haptics'
import { tell } from '#frame/popups'
import { html, t, View } from '#frame/view'
import { NewPinPad, PinPad } from '#ui/pinPad'
import { sheet } from '#ui/sheet'
import { hasPin, isRightPin, setLock, setPin } from './lock'

/** Unlocks the kiosk by its PIN; without one, lets the operator choose it. Gives what was done. */
export default class KioskPin extends View<unknown, 'unlocked' | 'chosen'> {
  private pad = hasPin()
    ? new PinPad(this, () => this.unlock())
    : new NewPinPad(this, pin => {
        setPin(pin)
        setLock(false)
        this.close('chosen')
      })

  private unlock = () => {
    const pad = this.pad as PinPad
    const isRight = isRightPin(pad.value)
    setLock(!isRight)
    if (isRight) return this.close('unlocked')
    pad.clear()
    vibrate()
    return tell('Please enter valid pin.', textMessages.messageTitle.alert)
  }

  override render() {
    const { pad } = this
    if (pad instanceof NewPinPad)
      return sheet(this, {
        title: pad.isRepeating ? t('Verify PIN') : t('Set your Quick PIN'),
        body: html`<div class="stack">${pad.show(t('Both pins should match.'))}</div>`,
      })
    return sheet(this, {
      title: t('Unlock the screen'),
      body: html`<div class="stack">${pad.show()}</div>`,
      // A PIN of an earlier version may have fewer than the four digits that send themselves.
      foot: html`<button class="btn btn-primary w-100" @click=${this.unlock}>${t('Unlock')}</button>`,
    })
  }
}
