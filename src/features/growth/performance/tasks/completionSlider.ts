import './completionSlider.css'
import { live } from 'lit/directives/live.js'
import { html, t } from '#frame/view'

/** A task may be done beyond its target. */
const most = 120

const bandOf = (value: number) => (value > 80 ? 'green' : value > 50 ? 'blue' : value > 30 ? 'amber' : 'red')

/** Where `onMove` doesn't take the value, the handle stays once the screen is drawn again. */
export const completionSlider = (value: number, onMove: (value: number) => void) => html`
  <div class="completion" data-band=${bandOf(value)} style="--filled: ${(100 * value) / most}%">
    <input
      class="form-range"
      type="range"
      max=${most}
      aria-label=${t('Completion')}
      aria-valuetext="${value}%"
      .value=${live(String(value))}
      @input=${(event: Event) => onMove((event.target as HTMLInputElement).valueAsNumber)}
    />
    <output aria-hidden="true">${value}%</output>
  </div>`
