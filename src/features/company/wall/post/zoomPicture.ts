/*
 * Defines the element for a picture slide that can be enlarged, and the template that places it.
 * The zoom is attached to the wrapper around the image and supplies its own button.
 */
import { html, View } from '#frame/view'
import { Zoom } from '#ui/zoom'

interface Options {
  address: string
  label: string
  onDoubleTap: () => unknown
}

class ZoomPicture extends View<Options> {
  override className = 'wall-slide'
  /**
   * The handler is looked up when it is called, so options that were replaced meanwhile count.
   */
  private zoom = new Zoom(this, () => this.options.onDoubleTap())

  override render() {
    const { address, label } = this.options
    return html`
      <div class="wall-picture">
        <div class="zoomable" ${this.zoom.here}>
          <img src=${address} alt=${label} loading="lazy" draggable="false" />
        </div>
      </div>
      <span class="wall-tools">${this.zoom.button()}</span>`
  }
}

customElements.define('hr-zoom-picture', ZoomPicture)

/** A slide whose picture two fingers, or its button, enlarge. */
export const zoomPicture = (options: Options) => html`<hr-zoom-picture .options=${options}></hr-zoom-picture>`
