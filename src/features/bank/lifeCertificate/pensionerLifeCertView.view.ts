/*
 * Shows the pensioner's current certificates, the ways to give one, and those already approved.
 * Two lists load independently, and the ways depend on the first. What a popup returns goes to
 * `readAgain`, which reads the current certificates again and so brings cards and ways up to date.
 */
import { settings } from '#base/settings'
import { openOutside } from '#device/browser'
import { showPopup } from '#frame/popups'
import { html, nothing, t, View } from '#frame/view'
import { actionRow } from '#ui/actionRow'
import { facts } from '#ui/facts'
import { icon } from '#ui/icon'
import { section } from '#ui/section'
import { Fetched, loadingRows } from '#ui/states'
import { canSubmit, certificateBadge, isOwn, latestOf, onHandedIn, submissionDate } from './certificates'
import {
  type Certificate,
  getApprovedLifeCertificates,
  getCurrentLifeCertificates,
  LCStatus,
} from './lifeCertificate.server'

/**
 * A certificate that hasn't been started has no number or date yet, so it leaves early. The
 * comment shows only on a rejected one, and the video button only where there is a video, which a
 * face capture lacks.
 */
function details(certificate: Certificate) {
  const { status, registrationId, mode, comment, blobFileName: viewUrl } = certificate
  if (status === LCStatus.notStarted) return html`<p>${t('Please submit it in one of the ways below.')}</p>`
  return html`
    ${facts({
      'Request no.': registrationId,
      'Submitted on': submissionDate(certificate),
      'Given by': mode && t(mode),
    })}
    ${
      status === LCStatus.rejected && comment
        ? html`<p class="box py-2"><span><small>${t('Why it was rejected')}</small><b>${comment}</b></span></p>`
        : nothing
    }
    ${
      viewUrl
        ? html`<button class="btn btn-light" @click=${() => showPopup('pensionerPreviewVideoPopup', { viewUrl })}>
            <i class="bi bi-play-circle"></i>${t('Watch video')}
          </button>`
        : nothing
    }`
}

/**
 * A beneficiary without a name still gets a heading, since the card's label is made from this too.
 */
const nameOf = (certificate: Certificate) =>
  isOwn(certificate) ? t('Your certificate') : certificate.beneficiary || t('Family Pensioner')

const currentCard = (certificate: Certificate) => html`
  <article class="card" aria-label=${nameOf(certificate)}>
    <div class="card-body stack gap-3">
      <div class="d-flex flex-wrap align-items-center justify-content-between gap-2">
        <b>${nameOf(certificate)}</b> ${certificateBadge(certificate)}
      </div>
      ${details(certificate)}
    </div>
  </article>`

const approvedRow = (certificate: Certificate) => html`
  <li class="list-group-item">
    <span class="icon bg-success-subtle text-success-emphasis"><i class="bi bi-patch-check"></i></span>
    <span>
      <b>${nameOf(certificate)} ${certificate.year}</b>
      <small>${t('Submitted on')} ${submissionDate(certificate)}</small>
    </span>
  </li>`

/** The pensioner's life certificates, and the ways to give one. */
export default class OwnCertificates extends View {
  /**
   * Reduced by `latestOf` before it is kept, so cards and ways judge the same certificates.
   */
  private currentTransactions = new Fetched(this, async () => latestOf(await getCurrentLifeCertificates()))
  /**
   * `readAgain` leaves this list alone: what was just handed in is pending, not approved.
   */
  private approvedTransactions = new Fetched(this, getApprovedLifeCertificates)

  /**
   * Two popups in a row. Closing the first ends it without another read, as nothing can have been
   * sent yet; closing the second still reads again.
   */
  private async recordVideo(certificates: Certificate[]) {
    const chosen = await showPopup('pensionerVideoLLCPopup', { certificates })
    if (!chosen) return
    this.readAgain(await showPopup('pensionerLifeCertRecordVideo', { beneficiary: chosen.beneficiary }))
  }

  private async captureFace(certificates: Certificate[]) {
    this.readAgain(await showPopup('pensionerFaceRecognitionPopup', { certificates }))
  }

  /** Also after a popup that was just closed: an upload that seemed to fail may have arrived. */
  private readAgain(isHandedIn?: true) {
    // Told before the check below, so that listeners hear of it even if the pensioner has left
    // this page meanwhile.
    if (isHandedIn) onHandedIn.tell()
    // A page that was left loads nothing more.
    if (this.signal.aborted) return
    // After a submission the old list is out of date. Loading anew lets `ways` show placeholders
    // until the answer is there, instead of buttons that may be about to vanish.
    if (isHandedIn) this.currentTransactions.loadAnew()
    else this.currentTransactions.load()
  }

  override render() {
    return html`
      ${section(
        { title: t('This year') },
        this.currentTransactions.show(all => html`<div class="stack">${all.map(currentCard)}</div>`),
      )}
      ${this.ways()}
      ${section(
        { title: t('Approved certificates') },
        this.approvedTransactions.show(all => html`<ul class="list-group">${all.map(approvedRow)}</ul>`, {
          empty: { title: t('None yet'), text: t('Your approved life certificates appear here.') },
        }),
      )}`
  }

  /**
   * Goes through three cases: placeholders during a load without a value, nothing if no
   * certificate can be submitted, and otherwise the rows.
   */
  private ways() {
    const title = t('Ways to give your life certificate')
    const { value, isLoading } = this.currentTransactions
    // What comes above and among these buttons must not move them under the finger.
    if (!value && isLoading) return section({ title }, loadingRows(4))
    // After a failed load there is no value, and the list made from nothing takes its place.
    const certificates = value ?? latestOf([])
    // Whoever has given it would think that there is more to do.
    if (!certificates.some(canSubmit)) return nothing
    // Kept in a constant, so the row's handler opens the very address that was checked.
    const portal = settings.jeevanPramaanURL
    const rows = html`<div class="list-group">
      ${actionRow(icon('camera-video'), 'Record a video', 'Answer a few questions at home', () =>
        this.recordVideo(certificates),
      )}
      ${actionRow(icon('person-bounding-box'), 'Face capture', 'Send a picture of your face', () =>
        this.captureFace(certificates),
      )}
      ${
        portal
          ? actionRow(icon('globe'), 'Jeevan Pramaan', 'The national portal opens in your browser', () =>
              openOutside(portal),
            )
          : nothing
      }
      ${actionRow(icon('bank'), 'Visit a branch', 'Take the printed form with you', () =>
        showPopup('pensionerDownloadCertificateFormPopup'),
      )}
    </div>`
    return section({ title }, rows)
  }
}
