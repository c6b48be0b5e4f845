import { html, nothing, type TemplateResult } from 'lit'
import { live } from 'lit/directives/live.js'

interface SwitchRow {
  label: string
  detail?: string
  icon?: TemplateResult
  isOn: boolean
  isDisabled?: boolean
  onChange: (isOn: boolean) => unknown
}

/** A row of a list whose whole width turns something on and off. Where the change fails, the switch goes back. */
export const switchRow = ({
  label,
  detail,
  icon,
  isOn,
  isDisabled,
  onChange,
}: SwitchRow): TemplateResult => html`
  <label class="list-group-item item form-switch">
    ${icon ? html`<span class="icon">${icon}</span>` : nothing}
    <span><b>${label}</b>${detail ? html`<small>${detail}</small>` : nothing}</span>
    <input
      class="form-check-input"
      type="checkbox"
      role="switch"
      .checked=${live(isOn)}
      ?disabled=${isDisabled}
      @change=${async (event: Event) => {
        const input = event.target as HTMLInputElement
        try {
          await onChange(input.checked)
        } catch (error) {
          input.checked = isOn
          throw error
        }
      }}
    />
  </label>`
