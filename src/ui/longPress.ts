import './longPress.css'
import { noChange } from 'lit'
import { Directive, directive, type ElementPart } from 'lit/directive.js'

const holdTime = 500
/** A finger that moves further, in pixels, is scrolling. */
const slack = 10
/** Where the page was busy until then, it hears within this time of what the finger did meanwhile. */
const hearing = 50

type OnHold = ((target: Element) => void) | undefined

/**
 * Letting go is no tap, neither here nor on what has opened under the finger. A click of the keyboard or a screen reader
 * has no `detail`, and always counts.
 */
function dropTap() {
  const press = new AbortController()
  const whilePressed = { capture: true, signal: press.signal }
  const drop = (event: MouseEvent) => {
    if (!event.detail) return
    event.preventDefault()
    event.stopImmediatePropagation()
    press.abort()
  }
  addEventListener('click', drop, whilePressed)
  addEventListener('pointerdown', () => press.abort(), whilePressed)
}

class LongPress extends Directive {
  #element?: HTMLElement
  #onHold: OnHold
  #timer = 0
  /** Where it may still become a long press. */
  #pressed?: PointerEvent
  /** The present press has been taken as a long one. */
  #isHeld = false

  render(_onHold: OnHold) {
    return noChange
  }

  override update({ element }: ElementPart, [onHold]: [OnHold]) {
    this.#onHold = onHold
    element.toggleAttribute('data-long-press', !!onHold)
    if (!this.#element) this.#listen(element as HTMLElement)
    return noChange
  }

  #listen(element: HTMLElement) {
    this.#element = element
    element.addEventListener('pointerdown', this.#press)
    element.addEventListener('pointermove', this.#move)
    element.addEventListener('pointerup', this.#letGo)
    for (const end of ['pointercancel', 'pointerleave']) element.addEventListener(end, this.#release)
    element.addEventListener('keydown', this.#begin)
    element.addEventListener('contextmenu', this.#menu)
  }

  #release = () => {
    clearTimeout(this.#timer)
    this.#pressed = undefined
  }

  /** A busy phone may tell of it before the time has run out, though the finger was there for longer. */
  #letGo = ({ timeStamp }: PointerEvent) => {
    const pressed = this.#pressed
    this.#release()
    if (pressed && timeStamp - pressed.timeStamp >= holdTime) this.#hold(pressed)
  }

  #begin = () => {
    this.#release()
    this.#isHeld = false
  }

  #press = (event: PointerEvent) => {
    this.#begin()
    if (event.button !== 0) return
    this.#pressed = event
    this.#timer = window.setTimeout(() => {
      this.#timer = window.setTimeout(() => this.#hold(event), hearing)
    }, holdTime)
  }

  #move = ({ clientX, clientY }: PointerEvent) => {
    const from = this.#pressed
    if (from && Math.hypot(clientX - from.clientX, clientY - from.clientY) > slack) this.#release()
  }

  /** Some phones send this for a long press too, before or after the timer. */
  #menu = (event: Event) => {
    if (!this.#onHold) return
    event.preventDefault()
    this.#hold(event)
  }

  #hold({ target }: Event) {
    this.#release()
    if (this.#isHeld || !this.#onHold || !(target as Element).isConnected) return
    this.#isHeld = true
    dropTap()
    this.#onHold(target as Element)
  }
}

/**
 * `<button @click=${open} ${longPress(select)}>`: holding, a right click or the menu key does the second thing.
 * Nobody sees that it is there, so a screen offers another way too.
 */
export const longPress = directive(LongPress)
