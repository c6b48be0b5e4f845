import './completionSlider.css'
import { html, t } from '#frame/view'
import { percentSlider } from '../../percentSlider'

/** A task may be done beyond its target. */
const most = 120

const bandOf = (value: number) => (value > 80 ? 'green' : value > 50 ? 'blue' : value > 30 ? 'amber' : 'red')

export const completionSlider = (value: number, onMove: (value: number) => void) => html`
  <div class="completion" data-band=${bandOf(value)}>
    <div class="flex-fill">
      ${percentSlider({ label: t('Completion'), value, most, onMove })}
      <small aria-hidden="true">100%</small>
    </div>
    <output aria-hidden="true">${value}%</output>
  </div>`
