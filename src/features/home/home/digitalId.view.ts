/*
 * Offers a button for the employee's own identity card and one for scanning somebody else's,
 * depending on the company's configuration and the employee's rights. Configuration and
 * acknowledgement are each read once a login and kept in the session variables, where a later
 * visit to the page finds them. On the first visit of a login it also asks for an acknowledgement
 * that is still missing. That question runs beside the drawing, and its failure leaves the buttons
 * alone.
 */
import { getCompanyCode, getEmployeeCode } from '#base/identity'
import { onceALogin } from '#base/once'
import { sessionVars } from '#base/vars'
import { launchKelvoIDFromBanner, scanQRCodeDigitalSignature } from '#features/account/identity/digitalId'
import { showPopup } from '#frame/popups'
import { html, nothing, state, t, View } from '#frame/view'
import { coming, soon } from '#ui/states'
import { getKelvoConfiguration, getKelvoIdAcknowledgement } from './home.server'
import { homeAgain } from './homeAgain'

declare global {
  interface SessionVars {
    /** 1: the digital identity card is on for the company. 2: it is off. */
    kelvoIDConfig: 1 | 2
    /** The company gives this employee a digital identity card. */
    KelvoIDBannerAllowed: boolean
    /** 1: the employee has not acknowledged the card yet. */
    kelvoIDAcknowledgement: 1 | 2
  }
}

/**
 * Anything but code 1 with configMode 1 counts as off. Off is stored as 2, not 0, because isKnown
 * tests for a truthy value.
 */
const readConfiguration = onceALogin(async () => {
  const { code, data } = await getKelvoConfiguration()
  sessionVars.kelvoIDConfig = code === 1 && data.configMode === 1 ? 1 : 2
})

const readAcknowledgement = onceALogin(async () => {
  const { code, data } = await getKelvoIdAcknowledgement()
  // Code 1 with data and no acknowledgement gives 1. An answer with another code or without data
  // gives 2, so nobody is asked on uncertain grounds.
  sessionVars.kelvoIDAcknowledgement = code === 1 && data && !data.hasAcknowledged ? 1 : 2
  // Noted on the device for this employee of this company. The key is put in lower case, so the
  // spelling of the codes makes no difference.
  if (code === 1 && data?.hasAcknowledged)
    localStorage.setItem(`kelvo_id_${getCompanyCode()}_${getEmployeeCode()}`.toLowerCase(), 'done')
  return sessionVars.kelvoIDAcknowledgement
})

/** The ways to one's own identity card and to check somebody else's. */
export default class DigitalId extends View {
  /**
   * Known from the start on a later visit, so the buttons stand there at once.
   */
  @state() private isKnown = !!sessionVars.kelvoIDConfig

  /**
   * Just 'Y' allows; a missing flag or missing navigation data counts as no.
   */
  private isAllowed(flag: 'DigitalIdMobile' | 'DigitalScan') {
    return sessionVars.pageNavigationObject?.[flag] === 'Y'
  }

  override init() {
    sessionVars.KelvoIDBannerAllowed = this.isAllowed('DigitalIdMobile')
    soon(readConfiguration()).then(() => {
      this.isKnown = true
    })
    this.askForAcknowledgement().catch(() => {})
  }

  private async askForAcknowledgement() {
    // Read before the call below, which sets this variable itself: read afterwards it would be set
    // even the first time, and the popup would never come.
    const isAsked = sessionVars.kelvoIDAcknowledgement
    if ((await readAcknowledgement()) !== 1 || isAsked) return
    // The popup waits for this step, so the two must stay in this order.
    await homeAgain()
    await showPopup('kelvoIDAcknowledgePopup')
  }

  override render() {
    if (!this.isKnown) return coming
    // The card needs both the company's setting and the employee's right. Scanning needs the right
    // alone, so it can stand there without a card.
    const hasCard = sessionVars.kelvoIDConfig === 1 && this.isAllowed('DigitalIdMobile')
    const canScan = this.isAllowed('DigitalScan')
    if (!hasCard && !canScan) return nothing
    return html`
      <div class="d-flex gap-2 mt-2" role="group" aria-label=${t('Digital ID')}>
        ${
          hasCard
            ? html`<button class="btn btn-light flex-fill" @click=${launchKelvoIDFromBanner}>
                <i class="bi bi-person-vcard"></i>${t('My ID card')}
              </button>`
            : nothing
        }
        ${
          canScan
            ? html`<button class="btn btn-light flex-fill" @click=${scanQRCodeDigitalSignature}>
                <i class="bi bi-upc-scan"></i>${t('Scan an ID')}
              </button>`
            : nothing
        }
      </div>`
  }
}
