import { html, type TemplateResult } from 'lit'
import { ref } from 'lit/directives/ref.js'
import { after } from '#base/scope'
import { isReturning } from '#frame/scrollPlace'
import type { AnyView } from '#frame/view'
import { newRows } from './longList'

/**
 * Lets a view's first screen go before what stands below it. That is due once the first screen has had its time, or as
 * soon as it would be seen: mark where it begins with `ref(below.place)`.
 */
export class Below {
  isDue = false
  /** How many of the rows below have come, and whether others wait. */
  #further = 0
  #isLacking = false
  readonly #host: AnyView
  readonly #whenDue?: () => void
  readonly #sight = new IntersectionObserver(changes => changes.at(-1)?.isIntersecting && this.#come(), {
    // The bottom bar covers the last of a phone's screen.
    rootMargin: '0px 0px -10%',
  })

  constructor(host: AnyView, whenDue?: () => void) {
    this.#host = host
    this.#whenDue = whenDue
    after(500, this.#come, host.signal)
  }

  readonly place = (element?: Element) => {
    if (element && !this.isDue) this.#sight.observe(element)
    else this.#sight.disconnect()
  }

  /**
   * Draws the first `count` rows of a list, and keeps the places of the others that would be drawn with them, each as high
   * as `height`. They come one with each frame: together they would hold up the finger.
   */
  rows<T>(count: number, height: string, row: (item: T) => TemplateResult) {
    // The way back leads below the first screen.
    if (isReturning()) this.#further = Number.POSITIVE_INFINITY
    return (item: T, index: number) => {
      if (index < count + this.#further || index >= newRows) return row(item)
      this.#isLacking = true
      return html`<div style="height: ${height}" ${ref(index === count ? this.place : undefined)}></div>`
    }
  }

  #drawFurther = () => {
    this.#further = this.#isLacking ? this.#further + 1 : Number.POSITIVE_INFINITY
    this.#isLacking = false
    this.#host.requestUpdate()
    if (this.#further < Number.POSITIVE_INFINITY && !this.#host.signal.aborted)
      requestAnimationFrame(this.#drawFurther)
  }

  #come = () => {
    if (this.isDue) return
    this.isDue = true
    this.#sight.disconnect()
    this.#whenDue?.()
    this.#drawFurther()
  }
}
