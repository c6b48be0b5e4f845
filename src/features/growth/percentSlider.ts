import './percentSlider.css'
import { live } from 'lit/directives/live.js'
import { html } from '#frame/view'

interface PercentSlider {
  label: string
  value: number
  /** 100 where left out. */
  most?: number
  onMove: (value: number) => void
  onRelease?: () => void
}

/** A finger can't hit a single per cent, as keys can: it goes in steps, and finds the value that stood there. */
const step = 5
const pulledTo = (to: number, from: number) =>
  Math.abs(to - from) < step / 2 ? from : step * Math.round(to / step)

/** How far a finger goes sideways, in px, before it moves a slider rather than the page. */
const sideways = 8

/** What holds a slider since it came down, and the value it found there. A finger may be about to scroll the page. */
let grip: { from: number; x: number; isSure: boolean } | undefined
let isMoved = false

/**
 * Where `onMove` doesn't take the value, the handle stays once the screen is drawn again. A pull from below 100 ends
 * there, and the next one goes on. The browser puts the handle below a finger at once: one that scrolls moves nothing.
 */
export function percentSlider({ label, value, most = 100, onMove, onRelease }: PercentSlider) {
  function take(slider: EventTarget | null) {
    const input = slider as HTMLInputElement
    const pulled = grip ? pulledTo(input.valueAsNumber, grip.from) : input.valueAsNumber
    const taken = Math.min(pulled, (grip?.from ?? value) < 100 ? 100 : most)
    input.value = String(taken)
    isMoved = true
    onMove(taken)
  }
  const hold = ({ pointerType, clientX }: PointerEvent) => {
    grip = { from: value, x: clientX, isSure: pointerType !== 'touch' }
  }
  const follow = ({ currentTarget, clientX }: PointerEvent) => {
    if (!grip || grip.isSure || Math.abs(clientX - grip.x) < sideways) return
    grip.isSure = true
    take(currentTarget)
  }
  const letGo = ({ type, currentTarget }: PointerEvent) => {
    if (grip && !grip.isSure) {
      if (type === 'pointerup') take(currentTarget)
      else (currentTarget as HTMLInputElement).value = String(value)
    }
    grip = undefined
  }
  const release = () => {
    grip = undefined
    if (isMoved) onRelease?.()
    isMoved = false
  }
  return html`<input
    class="percent"
    type="range"
    style="--filled: ${(100 * value) / most}%"
    max=${most}
    aria-label=${label}
    aria-valuetext="${value}%"
    .value=${live(String(value))}
    @pointerdown=${hold}
    @pointermove=${follow}
    @pointerup=${letGo}
    @pointercancel=${letGo}
    @input=${({ currentTarget }: Event) => (!grip || grip.isSure) && take(currentTarget)}
    @change=${release}
  />`
}
