/*
 * Lists the life certificates that wait for a decision, one kind at a time, and opens the popups
 * that decide on one or submit one for a pensioner. The chosen tab sits in `certType`, which the
 * paged list reads whenever it loads. A popup that gives true has changed something on the server,
 * so the list is then refreshed.
 */
import { dotted } from '#base/lines'
import { settings } from '#base/settings'
import { session, sessionVars } from '#base/vars'
import { openInApp, openOutside } from '#device/browser'
import { showPopup } from '#frame/popups'
import { html, nothing, state, t, View } from '#frame/view'
import { Paged } from '#ui/paged'
import { avatar } from '#ui/person'
import { tabs } from '#ui/tabs'
import { isOwn, pensionType, submissionDate } from '../certificates'
import {
  type CertificateRequest,
  type CertificateType,
  certificatesPageSize,
  getPendingCertificates,
} from './staff.server'

declare global {
  interface SessionVars {
    /** The page opens on them: a notice has told of one. */
    opensBranchVisits?: boolean
  }
}

/** The life certificates that wait for a decision of the bank's staff. */
export default class LifeCertificates extends View {
  /**
   * Read while the page is being made, before `init` deletes the flag. The flag thus counts for
   * one opening, and the next one starts on the videos again.
   */
  @state() private certType: CertificateType = sessionVars.opensBranchVisits ? 'branchVisit' : 'videoLifeCert'
  /**
   * The function reads `certType` at each call, so one list serves both tabs.
   */
  private requests = new Paged(this, page => getPendingCertificates(this.certType, page), {
    size: certificatesPageSize,
    first: 1,
  })

  override init() {
    delete sessionVars.opensBranchVisits
  }

  /**
   * The kind must be set before `load`, which asks for whatever kind stands there.
   */
  private choose = (certType: CertificateType) => {
    this.certType = certType
    this.requests.load()
  }

  /**
   * A popup closed without a decision gives nothing, and the list stays as it is.
   */
  private async open(request: CertificateRequest) {
    if (await showPopup('viewLifeCertReq', { request, certType: this.certType })) this.requests.refresh()
  }

  private submitForPensioner = async () => {
    if (await showPopup('submitLifeCertReq')) this.requests.refresh()
  }

  /**
   * The heading falls back from the name to the code and then to the request number, with "-"
   * where that is missing too. Empty texts are passed over as well. The beneficiary is named where
   * the certificate is not the pensioner's own.
   */
  private row = (request: CertificateRequest) => html`
    <button class="list-group-item list-group-item-action" @click=${() => this.open(request)}>
      ${avatar(request.employeeName, request.employeePicture)}
      <span>
        <b>${request.employeeName || request.employeeCode || `${t('Request no.')} ${request.registrationId ?? '-'}`}</b>
        <small>${dotted(pensionType(request), !isOwn(request) && request.beneficiary)}</small> <small>${submissionDate(request)}</small>
      </span>
      <i class="bi bi-chevron-right"></i>
    </button>`

  override render() {
    // Without an address in the settings, the button for the blank form is left out.
    const form = settings.lifeCertificateUrl
    return html`
      <main class="app-main">
        ${tabs({
          label: t('Kind of certificate'),
          value: this.certType,
          choices: [
            { value: 'videoLifeCert', label: t('Video') },
            { value: 'branchVisit', label: t('Branch visit') },
          ],
          onChange: this.choose,
        })}
        ${this.requests.show(this.row, {
          empty: {
            title: t('Nothing is waiting'),
            text: t('Life certificates that need a decision appear here.'),
          },
        })}
      </main>
      <div class="app-actions d-flex gap-2">
        ${
          form
            ? html`<button class="btn btn-light" @click=${() => (session.device.iOS ? openInApp(form) : openOutside(form))}>
                ${t('Blank form')}
              </button>`
            : nothing
        }
        <button class="btn btn-primary flex-fill px-2" @click=${this.submitForPensioner}>${t('Submit for a pensioner')}</button>
      </div>`
  }
}
