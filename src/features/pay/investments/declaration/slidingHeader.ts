import './slidingHeader.css'
import { createRef, ref } from 'lit/directives/ref.js'
import { type AnyView, html, type TemplateResult } from '#frame/view'

/** Smaller movements, in pixels, don't count. */
const threshold = 40

/** The top of a page, which slides away while the user scrolls down and comes back on the way up. */
export class SlidingHeader {
  #isAway = false
  #last = 0
  readonly #element = createRef<HTMLElement>()
  readonly #host: AnyView

  constructor(host: AnyView) {
    this.#host = host
    host.addController({
      hostConnected: () => addEventListener('scroll', this.#follow, { passive: true }),
      hostDisconnected: () => removeEventListener('scroll', this.#follow),
    })
  }

  #follow = () => {
    if (scrollY > 0 && Math.abs(scrollY - this.#last) <= threshold) return
    const isAtEnd = scrollY > 0 && scrollY + innerHeight >= document.documentElement.scrollHeight
    if (scrollY > this.#last && scrollY > (this.#element.value?.offsetHeight ?? 0)) this.#isAway = true
    else if (!isAtEnd) this.#isAway = false
    this.#last = scrollY
    this.#host.requestUpdate()
  }

  show(content: TemplateResult) {
    return html`<div class="sliding-header ${this.#isAway ? 'is-away' : ''}" ${ref(this.#element)}>${content}</div>`
  }
}
