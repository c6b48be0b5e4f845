import type { PanzoomObject } from '@panzoom/panzoom'
import { html, nothing, state, t, View } from '#frame/view'

interface Options {
  address: string
  label: string
  onDoubleTap: () => unknown
}

/** One finger scrolls the page and the carousel, until the picture is enlarged. */
const scrolls = 'pan-x pan-y'

/** Here once the first picture has fetched it. */
let panzoom: typeof import('@panzoom/panzoom').default | undefined

class ZoomPicture extends View<Options> {
  override className = 'wall-slide'
  @state() private canZoom = !!panzoom
  @state() private isZoomed = false
  #zoom?: PanzoomObject

  override async init() {
    // The picture's own listener comes with it in time for this very touch.
    this.addEventListener('pointerdown', () => this.zoom, { capture: true })
    // Without the library the picture is still shown.
    panzoom ??= (await import('@panzoom/panzoom').catch(() => undefined))?.default
    this.canZoom = !!panzoom
  }

  /** Made when it is first needed: it measures the page, and most pictures are only looked at. */
  private get zoom() {
    this.#zoom ??= panzoom?.(this.querySelector('img')!, {
      minScale: 1,
      contain: 'outside',
      panOnlyWhenZoomed: true,
      cursor: '',
      touchAction: scrolls,
    })
    return this.#zoom
  }

  override onClose() {
    this.#zoom?.destroy()
    this.#zoom = undefined
  }

  private follow({ detail }: CustomEvent<{ scale: number }>) {
    this.isZoomed = detail.scale > 1.01
    this.zoom?.setOptions({ touchAction: this.isZoomed ? 'none' : scrolls })
  }

  private toggle() {
    if (this.isZoomed) this.zoom?.reset()
    else this.zoom?.zoom(2.5, { animate: true })
  }

  override render() {
    const { address, label, onDoubleTap } = this.options
    return html`
      <img
        src=${address}
        alt=${label}
        loading="lazy"
        draggable="false"
        @dblclick=${onDoubleTap}
        @panzoomchange=${this.follow}
      />
      ${
        this.canZoom
          ? html`<span class="wall-tools">
              <button
                class="btn btn-light btn-icon"
                type="button"
                aria-label=${t(this.isZoomed ? 'Zoom out' : 'Zoom in')}
                @click=${this.toggle}
              >
                ${this.isZoomed ? html`<i class="bi bi-zoom-out"></i>` : html`<i class="bi bi-zoom-in"></i>`}
              </button>
            </span>`
          : nothing
      }`
  }
}

customElements.define('hr-zoom-picture', ZoomPicture)

/** A slide whose picture two fingers, or its button, enlarge. */
export const zoomPicture = (options: Options) => html`<hr-zoom-picture .options=${options}></hr-zoom-picture>`
