import { html, nothing, state, t, View } from '#frame/view'
import { videoPlayer } from './carousel'

/** The browser's own controls weigh as much as several posts: they come with the first tap. */
class WallVideo extends View<{ address: string }> {
  override className = 'wall-slide'
  @state() private hasControls = false

  private play = async () => {
    this.hasControls = true
    await this.updateComplete
    const video = this.querySelector('video')!
    video.focus()
    // The player shows by itself that it can't.
    await video.play().catch(() => {})
  }

  override render() {
    return html`
      ${videoPlayer(this.options.address, this.hasControls)}
      ${
        this.hasControls
          ? nothing
          : html`<button class="wall-play" type="button" aria-label=${t('Play video')} @click=${this.play}>
              <span class="btn btn-light btn-icon" data-word=${t('Play')}><i class="bi bi-play-fill"></i></span>
            </button>`
      }`
  }
}

customElements.define('hr-wall-video', WallVideo)

/** A slide that stands at its video's first frame until it is tapped. */
export const wallVideo = (address: string) => html`<hr-wall-video .options=${{ address }}></hr-wall-video>`
