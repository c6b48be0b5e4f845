import './longPress.css'
import { noChange } from 'lit'
import { Directive, directive, type ElementPart } from 'lit/directive.js'

const holdTime = 500
/** A finger that moves further, in pixels, is scrolling. */
const slack = 10

type OnHold = ((target: Element) => void) | undefined

class LongPress extends Directive {
  #element?: HTMLElement
  #onHold: OnHold
  #timer = 0
  #from = { x: 0, y: 0 }
  #since = 0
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
    element.addEventListener('click', this.#click, { capture: true })
  }

  #release = () => {
    clearTimeout(this.#timer)
    this.#timer = 0
  }

  /** A busy phone may tell of it before the time has run out, though the finger was there for longer. */
  #letGo = ({ timeStamp, target }: PointerEvent) => {
    if (this.#timer && timeStamp - this.#since >= holdTime) this.#hold(target as Element)
    this.#release()
  }

  #begin = () => {
    this.#release()
    this.#isHeld = false
  }

  #press = ({ button, clientX: x, clientY: y, target, timeStamp }: PointerEvent) => {
    this.#begin()
    this.#since = timeStamp
    this.#from = { x, y }
    if (button === 0) this.#timer = window.setTimeout(() => this.#hold(target as Element), holdTime)
  }

  #move = ({ clientX, clientY }: PointerEvent) => {
    if (Math.hypot(clientX - this.#from.x, clientY - this.#from.y) > slack) this.#release()
  }

  /** Some phones send this for a long press too, before or after the timer. */
  #menu = (event: Event) => {
    if (!this.#onHold) return
    event.preventDefault()
    this.#hold(event.target as Element)
  }

  #hold(target: Element) {
    this.#release()
    if (this.#isHeld || !this.#onHold || !target.isConnected) return
    this.#isHeld = true
    this.#onHold(target)
  }

  /** Letting go is no tap. A click of the keyboard or a screen reader has no `detail`, and always counts. */
  #click = (event: MouseEvent) => {
    if (!this.#isHeld || !event.detail) return
    event.preventDefault()
    event.stopImmediatePropagation()
  }
}

/**
 * `<button @click=${open} ${longPress(select)}>`: holding, a right click or the menu key does the second thing.
 * Nobody sees that it is there, so a screen offers another way too.
 */
export const longPress = directive(LongPress)
