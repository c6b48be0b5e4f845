import { live } from 'lit/directives/live.js'
import { html, nothing, type TemplateResult, t } from '#frame/view'
import { section } from '#ui/section'
import { policyTitle } from '../policyCodes'

export const policyHeading = (code: string) => html`<h2 class="h1 mb-2">${policyTitle(code)}</h2>`

/** Fields on a card under a heading. */
export const fieldGroup = (title: string, fields: TemplateResult) =>
  section({ title: t(title) }, html`<div class="card card-body"><div class="form">${fields}</div></div>`)

interface TickRow {
  title: string
  details: string[]
  isOn: boolean
  onChange: (isOn: boolean) => void
}

/** A row of a list whose whole width ticks it. */
export const tickRow = ({ title, details, isOn, onChange }: TickRow) => html`
  <label class="list-group-item item">
    <input
      class="form-check-input"
      type="checkbox"
      .checked=${live(isOn)}
      @change=${(event: Event) => onChange((event.target as HTMLInputElement).checked)}
    />
    <span><b>${title}</b> ${details.map(detail => (detail ? html`<small>${detail}</small> ` : nothing))}</span>
  </label>`
