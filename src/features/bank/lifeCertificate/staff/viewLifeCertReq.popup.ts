/*
 * Shows one waiting certificate with its pensioner, pictures and video, and sends the decision of
 * staff on it. Both buttons lead to `decide`, which checks the remark, asks for confirmation,
 * sends, and closes with true if the server has saved it. The video plays in a second popup, which
 * reports back so that the confirmation can mention an unwatched one.
 */
import { remarkValidation } from '#base/checks'
import { Strings, textMessages } from '#base/texts'
import { alert, confirm, showSecondPopup } from '#frame/popups'
import { toastAlert } from '#frame/toast'
import { html, nothing, t, View } from '#frame/view'
import { facts } from '#ui/facts'
import { field } from '#ui/field'
import { Form } from '#ui/form'
import { sheet } from '#ui/sheet'
import { isOwn, pensionType, provenName, submissionDate } from '../certificates'
import { facePicture, pensionerPhoto } from '../pictures'
import { pensionerInfo } from './pensionerInfo'
import { approvalTransaction, type CertificateRequest, type CertificateType } from './staff.server'

const { messages } = textMessages

const wrongCharacters = "These characters  ', &, -, /, ., (), #, , are allowed in this section"

/** A waiting life certificate, to approve or reject; gives true once that is done. */
export default class DecideCertificate extends View<
  { request: CertificateRequest; certType: CertificateType },
  true
> {
  /**
   * An empty remark and one with wrong characters get different messages. A remark is needed for
   * approving as well as for rejecting.
   */
  private form = new Form(this, { remarks: '' }, ({ remarks }) => ({
    remarks: remarks ? remarkValidation(remarks) && wrongCharacters : Strings.thisFieldIsRequired,
  }))

  /**
   * Turns true as soon as the preview reports playing, not at the video's end. It needs no redraw,
   * because it is read when a decision is made.
   */
  private isWatched = false

  private async decide(isApproved: boolean) {
    // Comes first, so nobody is asked to confirm a decision whose remark would then be refused.
    if (!this.form.check()) return
    const { request, certType } = this.options
    // Counts just for a request that has a video. It adds a warning to the question but does not
    // block the decision.
    const isUnseen = !!request.blobFileName && !this.isWatched
    const question = isApproved
      ? { title: t(messages.approveRequest), btnText: t('Approve') }
      : { title: t(messages.rejectRequest), btnText: t('Reject'), isDanger: true }
    const name = provenName(request)
    const about = name && t('Life certificate of {name}', { name })
    // Each part may be missing: with both there are two lines, with one a single line, and with
    // neither an empty text.
    const message = [about, isUnseen && t('You have not watched the video.')].filter(Boolean).join('\n')
    if (!(await confirm({ ...question, message }))) return
    const { registrationId } = request
    const answer = await this.form.send(({ remarks }) =>
      approvalTransaction(certType, { registrationId, isApproved, comment: remarks }),
    )
    // The popup stays open with the remark still in it, so staff can try again.
    if (!answer.isSaved) return alert({ title: t('Failed'), message: answer.message })
    toastAlert(t(answer.message || 'Your decision was saved.'))
    this.close(true)
  }

  /**
   * An arrow function, since it is passed as a click listener and needs `this`.
   */
  private previewVideoPopup = () => {
    const { request } = this.options
    return showSecondPopup('pensionerPreviewVideoPopup', {
      viewUrl: request.blobFileName,
      transObj: request,
      onPlay: () => {
        this.isWatched = true
      },
    })
  }

  override render() {
    const { request } = this.options
    // The photo on record is there for comparison, so it shows only beside a captured face, and
    // only if the pensioner has one.
    const { capturedPicture, employeePicture } = request
    return sheet(this, {
      title: t(messages.lifeCertificateApproval),
      body: html`<div class="form">
        ${pensionerInfo(request)}
        ${facts(
          {
            'Request no.': request.registrationId,
            'Submitted on': submissionDate(request),
            'Pension type': pensionType(request),
            Beneficiary: !isOwn(request) && request.beneficiary,
            'Remark of the branch': request.remark,
          },
          { isInPairs: true },
        )}
        ${capturedPicture ? [facePicture(capturedPicture), employeePicture && pensionerPhoto(request)] : nothing}
        ${
          request.blobFileName
            ? html`<button class="btn btn-light" @click=${this.previewVideoPopup}>
                <i class="bi bi-play-circle"></i>${t('Watch video')}
              </button>`
            : nothing
        }
        ${field({ label: t('Remark'), type: 'textarea', ...this.form.bind('remarks') })}
      </div>`,
      foot: html`<div class="d-flex gap-2">
        <button class="btn btn-danger flex-fill" @click=${() => this.decide(false)}>${t('Reject')}</button>
        <button class="btn btn-primary flex-fill" @click=${() => this.decide(true)}>${t('Approve')}</button>
      </div>`,
    })
  }
}
