import './progress.css'
import { html, nothing, type TemplateResult } from 'lit'
import type { Tone } from './badge'

interface Progress {
  /** What advances, for screen readers. */
  label: string
  value: number | undefined
  /** 100 unless given. A larger value fills the bar. */
  max?: number
  /** Stands beside the bar: the percentage unless given, nothing for ''. */
  text?: string
  tone?: Tone
}

/** How far something has come. */
export function progress({ label, value, max = 100, text, tone }: Progress): TemplateResult {
  const percent = value && max > 0 ? Math.max(0, (100 * value) / max) : 0
  const filled = Math.min(percent, 100)
  const said = text ?? (value === undefined ? '–' : `${Math.round(percent)}%`)
  const colour = tone ? `var(--bs-${tone}-text-emphasis)` : 'var(--tick)'
  return html`
    <div
      class="d-flex align-items-center gap-2"
      role="progressbar"
      aria-label=${label}
      aria-valuenow=${Math.round(filled)}
      aria-valuetext=${said || nothing}
    >
      <div class="progress flex-fill"><div class="progress-bar" style="width: ${filled}%; background: ${colour}"></div></div>
      ${said ? html`<small class="text-end text-nowrap" style="min-width: 2.75em">${said}</small>` : nothing}
    </div>`
}
