/*
 * Marks one text of a fixed list as shown and moves on every 2.5 seconds. The timer keeps running
 * while paused and only skips its step, so Play goes on from the text that stands.
 */
import './organPledge.css'
import { every } from '#base/scope'
import { html, state, t, View } from '#frame/view'

const banners = [
  'One donor can save eight lives.',
  'Your eyes can let two people see.',
  'You are never too old to pledge.',
]

export default class OrganBanners extends View {
  @state() private shown = 0
  /**
   * Read once, when the view is created. A wish for less motion only sets the start: the button
   * can still set the texts moving.
   */
  @state() private isPaused = matchMedia('(prefers-reduced-motion: reduce)').matches

  override init() {
    every(2500, () => this.isPaused || this.next(), this.signal)
  }

  private next() {
    // Starts again after the last: with three texts, (2 + 1) % 3 is 0.
    this.shown = (this.shown + 1) % banners.length
  }

  private togglePause = () => {
    this.isPaused = !this.isPaused
  }

  override render() {
    return html`
      <section class="card item flex-row" aria-roledescription=${t('Carousel')} aria-label=${t('Why pledge')}>
        <div class="organ-banners flex-fill">
          ${banners.map((text, index) => html`<p class="m-0" aria-hidden=${index !== this.shown}>${t(text)}</p>`)}
        </div>
        <button class="btn btn-icon" aria-label=${this.isPaused ? t('Play') : t('Pause')} @click=${this.togglePause}>
          ${this.isPaused ? html`<i class="bi bi-play-fill"></i>` : html`<i class="bi bi-pause-fill"></i>`}
        </button>
      </section>`
  }
}
