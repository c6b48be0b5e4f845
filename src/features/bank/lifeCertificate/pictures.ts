import './lifeCertificate.css'
import { html, nothing, type TemplateResult, t } from '#frame/view'
import { photoAddress } from '#ui/person'

/** What the camera sees, under what the user is to do and the seconds left for it. */
export const livePicture = (camera: HTMLVideoElement, task: TemplateResult, count?: number) => html`
  <div>
    <div class="d-flex align-items-center gap-3 mb-3">
      <div class="flex-fill" aria-live="polite">${task}</div>
      <span class="avatar avatar-lg fs-4" role="timer" aria-label=${t('Seconds left')}>${count || nothing}</span>
    </div>
    <div class="certificate-picture is-live" role="img" aria-label=${t('Your camera')}>${camera}</div>
  </div>`

export const facePicture = (address: string) =>
  html`<div class="certificate-picture"><img src=${address} alt=${t('Captured picture')} /></div>`

interface Playing {
  startsAtOnce?: boolean
  onPlay?: () => void
  onError?: () => void
}

export const certificateVideo = (address: string, { startsAtOnce, onPlay, onError }: Playing = {}) => html`
  <div class="certificate-picture">
    <video
      src=${address}
      aria-label=${t('Life certificate video')}
      controls
      controlslist="nodownload"
      preload="metadata"
      playsinline
      ?autoplay=${startsAtOnce}
      @playing=${onPlay}
      @error=${onError}
    ></video>
  </div>`

/** The two ways on from a video or a picture that was just taken. */
export const retakeOrSubmit = (retake: () => void, submit: () => unknown) => html`
  <div class="d-flex gap-2">
    <button class="btn btn-light flex-fill" type="button" @click=${retake}>${t('Retake')}</button>
    <button class="btn btn-primary flex-fill" type="button" @click=${submit}>${t('Submit')}</button>
  </div>`

export interface PhotoOwner {
  employeeName: string
  employeePicture: string
}

/** The photo that the bank has, to compare with a video or a captured face: those may be a beneficiary's. */
export const pensionerPhoto = ({ employeeName, employeePicture }: PhotoOwner) => html`
  <figure class="certificate-photo box py-2">
    <img src=${photoAddress(employeePicture)} alt="" />
    <figcaption>${t('Photo on record')}<small>${employeeName}</small></figcaption>
  </figure>`
