/*
 * Asks one of three questions in the same sheet, chosen by the source option: acknowledging the
 * identity card when there is none, opening the card for 'banner', or updating the vaccination
 * certificate for 'cowin'. The mode getter supplies the texts and buttons, and the two handlers
 * read the same option to decide what follows. Agreeing closes with true and leads on to the card
 * or the portal; declining closes without a value.
 */
import { settings } from '#base/settings'
import { sessionVars } from '#base/vars'
import { updateKelvoLaunchGA } from '#device/analytics'
import { openInApp } from '#device/browser'
import { html, nothing, t, View } from '#frame/view'
import { icon } from '#ui/icon'
import { sheet } from '#ui/sheet'
import { hasDigitalId, showDigitalId } from './digitalId'
import { acknowledgeKelvoId } from './identity.server'

declare global {
  interface SessionVars {
    /** What the company says where the identity card is opened from a banner. */
    KelvoIDPopupText: string
    /** The employee declined to update the vaccination certificate. */
    isCowinCallDone: boolean
  }
  interface Settings {
    /** The same where the company says nothing. */
    kelvoIDLaunchPopupText: string
    /** Tells how the digital identity card uses one's details. */
    kelvoIDInformationURL: string
    /** Where vaccination certificates are kept. */
    vaccinationPortalURL: string
  }
}

/** Asks to acknowledge the digital identity card, to open it, or to update the vaccination certificate. */
export default class KelvoIDAcknowledge extends View<{ source?: 'cowin' | 'banner' }, true> {
  /**
   * Worked out anew on each drawing. For a banner the company's own text goes first, and the one
   * from settings fills in where it is empty.
   */
  private get mode() {
    switch (this.options.source) {
      case 'cowin':
        return {
          title: 'Cowin certificate',
          icon: icon('shield-plus'),
          text: html`${t('Your organization wants you to update your')} <strong>${t('Co-WIN Vaccination Certificate')}</strong>`,
          cancel: 'Not Now',
          ok: 'Update',
        }
      case 'banner':
        return {
          title: 'Launch KelvoID',
          icon: icon('person-vcard'),
          text: html`<b>${t('Launching KelvoID')}</b>${sessionVars.KelvoIDPopupText || settings.kelvoIDLaunchPopupText}`,
          cancel: 'Not Now',
          ok: 'Okay',
        }
      default:
        return {
          title: t('Your digital identity card'),
          icon: icon('person-vcard'),
          text: t('Show your identity card on this phone. Its QR code proves at the gate that it is yours.'),
          cancel: t('Not now'),
          ok: t('Agree'),
        }
    }
  }

  /**
   * Only the certificate question leaves a mark for the rest of the session.
   */
  private notAgree() {
    if (this.options.source === 'cowin') sessionVars.isCowinCallDone = true
    this.close()
  }

  private async giveAcknowledgement() {
    const { source } = this.options
    // Awaited before anything else: if the request fails with an error, the popup stays open and
    // no card is shown.
    if (!source) await acknowledgeKelvoId()
    if (source !== 'cowin') updateKelvoLaunchGA(source ? undefined : 'acknowledged')
    // Closes before the next step, so this popup does not stay open underneath while the card is
    // shown.
    this.close(true)
    // A banner leads to the card without a further check. After an acknowledgement the card opens
    // only where hasDigitalId holds; otherwise the popup just closes.
    if (source === 'cowin') await openInApp(settings.vaccinationPortalURL!)
    else if (source || hasDigitalId()) await showDigitalId()
  }

  override render() {
    const { title, icon, text, cancel, ok } = this.mode
    // The link belongs to the acknowledgement alone, and only where an address is set.
    const link = !this.options.source && settings.kelvoIDInformationURL
    return sheet(this, {
      title,
      body: html`
        <div class="item px-0"><span class="icon">${icon}</span><span>${text}</span></div>
        ${
          link
            ? html`<button class="btn btn-link" @click=${() => openInApp(link)}>${t('How your details are used')}</button>`
            : nothing
        }`,
      foot: html`
        <div class="d-flex gap-2">
          <button class="btn btn-light flex-fill" @click=${this.notAgree}>${cancel}</button>
          <button class="btn btn-primary flex-fill" @click=${this.giveAcknowledgement}>${ok}</button>
        </div>`,
    })
  }
}
