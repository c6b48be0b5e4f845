/*
 * Scans identity cards in a loop, has the server check each one and shows the result before the
 * next. init() lets in a scanner user who is signed in or stored on the device, and sends others
 * to the login page. scan() calls itself for as long as check() answers true, which depends on how
 * the result's message was closed. The two scanner settings live in the stored scanner user, so
 * they outlast the page.
 */
import { after } from '#base/scope'
import { textMessages } from '#base/texts'
import { sessionVars } from '#base/vars'
import { trackView } from '#device/analytics'
import { scanCode } from '#device/scanner'
import { navigate } from '#frame/pages'
import { confirm, popupsClose, secondPopupsClose, showPopup, tell } from '#frame/popups'
import { html, nothing, state, t, View } from '#frame/view'
import { positionFor } from '#session/position'
import { tick } from '#ui/field'
import { scanDigitalIDQRCode } from './scanner.server'
import {
  forgetScannerUser,
  keepScannerUser,
  mayScan,
  readScannerUser,
  type ScannerConfiguration,
  scanIDLogout,
} from './scannerUser'

const { messageTitle } = textMessages

/** How long a message stands before the next card is scanned. */
const pauseBetweenCards = 4000

/** Checks the identity cards that employees show, one after the other. */
export default class ScanDigitalID extends View {
  @state() private showsConfiguration = false
  @state() private configuration: ScannerConfiguration = {}

  override async init() {
    // The stored user is read when the session has none who may scan. The second test is needed
    // because nothing may be stored, or the stored user may still have to change their PIN.
    if (!mayScan()) await readScannerUser()
    if (!mayScan()) return navigate('user_login', { replace: true })
    this.configuration = sessionVars.scannerUserDetails?.configuration ?? {}
    trackView('DigitalIDScanner')
  }

  private scan = async (): Promise<void> => {
    const text = await scanCode(t('Scan an ID card'), { isFront: this.configuration.frontCameraOn })
    // The scan may outlast the page. Throwing here keeps a late result from being sent to the
    // server, and the same test in check() keeps it from opening a popup.
    this.signal.throwIfAborted()
    // A cancelled or blank scan ends the loop, as does a check that doesn't ask for another card.
    if (text?.trim() && (await this.check(text))) return this.scan()
  }

  /** True where the next card is to be scanned. */
  private async check(text: string) {
    const { code, data, message } = await this.ask(text)
    this.signal.throwIfAborted()
    if (code === 1 && data) {
      const { continuousScanning } = this.configuration
      // With continuous scanning the popup closes itself after 4000 ms and the loop goes on.
      // Without it no timer is set, and the popup's own answer decides.
      const goesOn = this.soon(popupsClose, !!continuousScanning)
      const wantsNext = await showPopup('scanDigitalIdSuccess', {
        userDetails: { ...data, message: message || data.message },
      })
      // goesOn() must come first, because it also stops the timer. Were wantsNext tested first, a
      // user who moves on after 1000 ms would leave the timer running, and it would close the
      // popup of a later card.
      return goesOn() || wantsNext
    }
    // A failure message closes by itself whatever the settings say, and scanning then goes on. A
    // user who closes it sooner stops the loop.
    const goesOn = this.soon(secondPopupsClose)
    await tell(message || 'Something went wrong, Please try again.', messageTitle.errorTitle)
    return goesOn()
  }

  /** Closes a message in a while; the function that it gives stops that and tells whether it came so far. */
  private soon(close: () => void, isWanted = true) {
    // Turns true when the time runs out, so the caller can tell a message that closed itself from
    // one the user closed.
    let isOver = false
    const stop = isWanted
      ? after(
          pauseBetweenCards,
          () => {
            isOver = true
            close()
          },
          this.signal,
        )
      : () => {}
    // To be called once the message is gone; called earlier, it would cancel the closing and
    // answer false.
    return () => {
      stop()
      return isOver
    }
  }

  private async ask(text: string) {
    // Without a position the card is still checked, with 0 sent for both coordinates.
    const place = (await positionFor('id')) ?? { latitude: 0, longitude: 0 }
    // The clean-up below runs after a failed request too. It also empties the device's store, from
    // which the ended login would otherwise be taken up again at the next visit.
    try {
      return await scanDigitalIDQRCode(text, place)
    } finally {
      // The server may have ended this login.
      if (!sessionVars.scannerUserDetails) forgetScannerUser()
    }
  }

  private async configure(change: ScannerConfiguration) {
    // A change names one setting, so it is laid over the others. Turning on the front camera
    // leaves continuous scanning as it was.
    this.configuration = { ...this.configuration, ...change }
    // The user's other details are passed along, because keepScannerUser replaces the whole
    // record, including the refresh token that mayScan() needs.
    await keepScannerUser({ ...sessionVars.scannerUserDetails, configuration: this.configuration })
  }

  private async logout() {
    const answer = await confirm({
      title: t(messageTitle.alert),
      message: t('Are you sure you want to logout?'),
      btnText: t('Log out'),
    })
    if (answer) await scanIDLogout()
  }

  override render() {
    const { frontCameraOn = false, continuousScanning = false } = this.configuration
    return html`
      <div class="app login">
        <header>
          <span class="logo"><i class="bi bi-qr-code-scan"></i></span>
          <h1>${t('Check identity cards')}</h1>
        </header>
        <main>
          <div class="form pb-3">
            <p class="m-0">${t('Scan the code on the card that somebody shows you.')}</p>
            <button class="btn btn-primary" @click=${this.scan}>${t('Scan a card')}</button>
            ${
              this.showsConfiguration
                ? html`
                    ${tick({
                      label: t('Use the front camera'),
                      isOn: frontCameraOn,
                      isSwitch: true,
                      onChange: isOn => this.configure({ frontCameraOn: isOn }),
                    })}
                    ${tick({
                      label: t('Continue to the next card automatically'),
                      isOn: continuousScanning,
                      isSwitch: true,
                      onChange: isOn => this.configure({ continuousScanning: isOn }),
                    })}`
                : nothing
            }
            <div class="d-flex justify-content-between">
              <button
                class="btn btn-link"
                aria-expanded=${this.showsConfiguration}
                @click=${() => {
                  this.showsConfiguration = !this.showsConfiguration
                }}
              >
                ${t('Scanner settings')}
              </button>
              <button class="btn btn-link" id="logoutScanIdS" @click=${this.logout}>${t('Log out')}</button>
            </div>
          </div>
        </main>
      </div>`
  }
}
