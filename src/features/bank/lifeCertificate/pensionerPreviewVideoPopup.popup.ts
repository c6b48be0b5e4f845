/*
 * Plays a certificate's video in a sheet. The address alone is enough; with `transObj` the name of
 * the person in the video and the photo on record are added, where there are any.
 */
import { html, nothing, state, t, View } from '#frame/view'
import { facts } from '#ui/facts'
import { faultText } from '#ui/field'
import { sheet } from '#ui/sheet'
import { provenName } from './certificates'
import { certificateVideo, pensionerPhoto } from './pictures'
import type { CertificateRequest } from './staff/staff.server'

interface Options {
  viewUrl: string
  /** Staff compare the video with the pensioner's photo. */
  transObj?: CertificateRequest
  onPlay?: () => void
}

export default class PreviewVideo extends View<Options> {
  /**
   * Set by the player's error and not cleared, so the message stays while the popup is open.
   */
  @state() private hasFailed = false

  private fail = () => {
    this.hasFailed = true
  }

  override render() {
    // Only spaces are replaced, so escapes already in the address stay intact: "Life
    // certificate.webm" becomes "Life%20certificate.webm".
    const { viewUrl, transObj, onPlay } = this.options
    const name = transObj && provenName(transObj)
    return sheet(this, {
      title: t('Life certificate video'),
      body: html`<div class="stack">
        ${certificateVideo(viewUrl.replaceAll(' ', '%20'), { startsAtOnce: true, onPlay, onError: this.fail })}
        ${faultText(this.hasFailed ? t('The video could not be played. Please try again later.') : undefined)}
        ${name ? facts({ 'In the video': name }) : nothing}
        ${transObj?.employeePicture ? pensionerPhoto(transObj) : nothing}
      </div>`,
    })
  }
}
