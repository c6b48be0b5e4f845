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

/** Where `onMove` doesn't take the value, the handle stays once the screen is drawn again. */
export const percentSlider = ({ label, value, most = 100, onMove, onRelease }: PercentSlider) =>
  html`<input
    class="form-range percent"
    type="range"
    style="--filled: ${(100 * value) / most}%"
    max=${most}
    aria-label=${label}
    aria-valuetext="${value}%"
    .value=${live(String(value))}
    @input=${(event: Event) => onMove((event.target as HTMLInputElement).valueAsNumber)}
    @change=${onRelease}
  />`
