import './zoom.css'
import { ref } from 'lit/directives/ref.js'
import { type AnyView, html, t } from '#frame/view'

const largest = 5
/** A tap makes a page so wide, in pixels: its letters are then as large as the app's. */
const readable = 900

/** A place within a part of what is shown, from 0 to 1, and that part. */
interface Grip {
  part: Element
  left: number
  top: number
}

/** The gaps between them don't grow with them. */
const parts = 'img, [role="img"]'

function gripAt(target: Element, x: number, y: number): Grip {
  const part = target.closest(`${parts}, .zoomable`)!
  const box = part.getBoundingClientRect()
  return { part, left: (x - box.left) / box.width, top: (y - box.top) / box.height }
}

/**
 * Two fingers, a double tap or click, the wheel with Ctrl, and a button enlarge what a view shows; then it scrolls both
 * ways: `<div class="zoomable" ${zoom.here}>${zoom.button()}…</div>`, directly within what scrolls.
 */
export class Zoom {
  #scale = 1
  #content?: HTMLElement
  #pinched?: Grip & { perPixel: number }
  readonly #host: AnyView
  readonly #onDoubleTap?: () => unknown

  /** `onDoubleTap` is for what a double tap does in place of enlarging. */
  constructor(host: AnyView, onDoubleTap?: () => unknown) {
    this.#host = host
    this.#onDoubleTap = onDoubleTap
  }

  readonly here = ref(element => {
    if (!element) return
    this.#content = element as HTMLElement
    this.#content.style.setProperty('--zoom', String(this.#scale))
    // Each of these would otherwise be the browser's own gesture.
    for (const type of ['touchstart', 'touchmove'] as const)
      this.#content.addEventListener(type, this.#pinch, { passive: false })
    this.#content.addEventListener('wheel', this.#turn, { passive: false })
    this.#content.addEventListener('dblclick', this.#tap)
  })

  get #isEnlarged() {
    return this.#scale > 1.01
  }

  /** The grip comes to this point of the window. */
  #show(scale: number, { part, left, top }: Grip, x: number, y: number) {
    const wasEnlarged = this.#isEnlarged
    this.#scale = Math.min(largest, Math.max(1, scale))
    this.#content!.style.setProperty('--zoom', String(this.#scale))
    const box = part.getBoundingClientRect()
    this.#content!.parentElement!.scrollBy({
      left: box.left + left * box.width - x,
      top: box.top + top * box.height - y,
      behavior: 'instant',
    })
    if (this.#isEnlarged !== wasEnlarged) this.#host.requestUpdate()
  }

  #toggle(grip: Grip, x: number, y: number) {
    const from = this.#scale
    const to = this.#isEnlarged ? 1 : Math.max(1.5, readable / this.#content!.clientWidth)
    const time = matchMedia('(prefers-reduced-motion: reduce)').matches ? 1 : 200
    const begun = performance.now()
    const step = () => {
      const done = Math.min(1, (performance.now() - begun) / time)
      this.#show(from * (to / from) ** done, grip, x, y)
      if (done < 1 && this.#host.isConnected) requestAnimationFrame(step)
    }
    step()
  }

  #pinch = (event: TouchEvent) => {
    const [one, other] = event.touches
    if (!one || !other) {
      this.#pinched = undefined
      return
    }
    if (event.cancelable) event.preventDefault()
    const [x, y] = [(one.clientX + other.clientX) / 2, (one.clientY + other.clientY) / 2]
    const distance = Math.hypot(one.clientX - other.clientX, one.clientY - other.clientY)
    if (event.type === 'touchstart' || !this.#pinched)
      this.#pinched = { ...gripAt(event.target as Element, x, y), perPixel: this.#scale / distance }
    else this.#show(distance * this.#pinched.perPixel, this.#pinched, x, y)
  }

  /** A touchpad's two fingers come as a wheel, too. */
  #turn = (event: WheelEvent) => {
    if (!event.ctrlKey) return
    event.preventDefault()
    const { clientX: x, clientY: y, deltaY } = event
    const by = Math.exp(-Math.max(-50, Math.min(50, deltaY)) / 150)
    this.#show(this.#scale * by, gripAt(event.target as Element, x, y), x, y)
  }

  #tap = ({ target, clientX: x, clientY: y }: MouseEvent) => {
    const touched = target as Element
    if (this.#onDoubleTap) this.#onDoubleTap()
    else if (!touched.closest('button')) this.#toggle(gripAt(touched, x, y), x, y)
  }

  /** To the middle of a picture, and to the beginning of the lines in sight. */
  #press = () => {
    const { left, top, width, height } = this.#content!.parentElement!.getBoundingClientRect()
    const first = [...this.#content!.querySelectorAll(parts)].find(
      part => part.getBoundingClientRect().bottom > top,
    )
    if (!first) return
    const inwards = first.matches('img') ? 0.5 : 0
    const [x, y] = [left + width * inwards, top + height * inwards]
    this.#toggle(gripAt(first, x, y), x, y)
  }

  button = () => html`<button
    class="btn btn-light btn-icon zoom-button"
    type="button"
    aria-label=${t(this.#isEnlarged ? 'Zoom out' : 'Zoom in')}
    @click=${this.#press}
  >
    ${this.#isEnlarged ? html`<i class="bi bi-zoom-out"></i>` : html`<i class="bi bi-zoom-in"></i>`}
  </button>`
}
