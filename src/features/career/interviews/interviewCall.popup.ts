/*
 * Shows the call in a frame under a bar with the candidate's name and a button that closes the
 * popup.
 */
import './interviewCall.css'
import { html, t, View } from '#frame/view'

/** The video call, over the whole screen. It ends with its frame. */
export default class InterviewCall extends View<{ address: string; candidate: string }> {
  override className = 'interview-call'
  override ariaLabel = t('Video call')

  /**
   * The frame's allow list passes on camera, microphone and location, which a page from another
   * origin could not ask for otherwise.
   */
  override render() {
    const { address, candidate } = this.options
    return html`
      <header class="app-bar pe-3">
        <h1 class="text-truncate">${candidate || t('Video call')}</h1>
        <button class="btn btn-danger btn-sm" @click=${() => this.close()}>
          <i class="bi bi-telephone-x"></i>${t('End call')}
        </button>
      </header>
      <iframe
        class="flex-fill w-100 border-0"
        title=${t('Video call')}
        allow="geolocation; microphone; camera"
        src=${address}
      ></iframe>`
  }
}
