/*
 * Lets a scanner user swap an assigned PIN for one of their own, then opens the card scanner. The
 * entry form checks the new PIN and shows its strength while save() sends the old and new PIN
 * together. The stored user is updated before the page changes, since the scanner page turns away
 * anybody whose PIN still has to be reset.
 */
import { scorePassword } from '#base/checks'
import { sessionVars } from '#base/vars'
import { navigate } from '#frame/pages'
import { html, t, View } from '#frame/view'
import { sheet } from '#ui/sheet'
import { NewPassword } from './newPassword'
import { nonEmployeeResetPin } from './scanner.server'
import { keepScannerUser } from './scannerUser'

/** From which score on the bar has which width and colour. */
const levels = [
  [81, 100, 'bg-success'],
  [61, 80, 'bg-success'],
  [51, 65, 'bg-warning'],
  [31, 50, 'bg-warning'],
  [1, 35, 'bg-danger'],
] as const

const strength = (pin: string) => {
  const score = scorePassword(pin)
  // The rows run from high to low and the first whose lower bound is reached wins. A score of 63
  // passes over 81 and takes the row of 61, giving a bar 80% wide; a score of 0 matches no row and
  // shows no bar.
  const level = levels.find(([least]) => score >= least)
  if (pin.length > 15)
    return html`<small class="text-danger-emphasis">${t('Must have at most 15 characters')}</small>`
  return level
    ? html`<div class="progress" role="meter" aria-label=${t('Strength')} aria-valuenow=${score} aria-valuemax="100">
        <div class="progress-bar ${level[2]}" style="width:${level[1]}%"></div>
      </div>`
    : html``
}

/** Has a scanner user replace the PIN that somebody else chose, before the first card. */
export default class ResetDigiPin extends View {
  private entry = new NewPassword(this, {
    kind: 'pin',
    asksOld: true,
    strength,
    // Gives false for exactly four digits, which means no fault.
    faultOf: pin => !/^\d{4}$/.test(pin) && 'Please enter 4 digit valid UAC pin number',
  })

  private async save() {
    await this.entry.send(({ old, password }) => nonEmployeeResetPin(old, password))
    await keepScannerUser({ ...sessionVars.scannerUserDetails, isPasswordResetRequired: false })
    this.close()
    navigate('scanDigitalID')
  }

  override render() {
    return sheet(this, {
      title: t('Choose your own PIN'),
      onSubmit: () => this.save(),
      body: this.entry.fields(),
      foot: html`<button class="btn btn-primary w-100">${t('Save the PIN')}</button>`,
    })
  }
}
