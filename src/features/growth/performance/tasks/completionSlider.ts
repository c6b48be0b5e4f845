/*
 * Draws a task's completion as a percent slider with a coloured band and the figure beside it; it
 * keeps no state and hands moves to its caller.
 */
import './completionSlider.css'
import { html, nothing, t } from '#frame/view'
import { percentSlider } from '../../percentSlider'

/**
 * Each bound belongs to the lower band: 80 is blue and 81 green.
 */
const bandOf = (value: number) => (value > 80 ? 'green' : value > 50 ? 'blue' : value > 30 ? 'amber' : 'red')

/** It ends at 100, unless the task stands beyond its target: then at 120. */
export const completionSlider = (value: number, onMove: (value: number) => void, stored: number) => {
  // Judged by the stored value, so that the scale doesn't jump while the slider is moved.
  const isBeyond = stored > 100
  return html`
    <div class="completion" data-band=${bandOf(value)}>
      <div class="flex-fill ${isBeyond ? 'is-beyond' : ''}">
        ${percentSlider({ label: t('Completion'), value, most: isBeyond ? 120 : 100, onMove })}
        ${isBeyond ? html`<small aria-hidden="true">100%</small>` : nothing}
      </div>
      <output aria-hidden="true">${value}%</output>
    </div>`
}
