import { html, nothing } from 'lit'
import { live } from 'lit/directives/live.js'

interface TickRow {
  title: string
  details: string[]
  isOn: boolean
  isDisabled?: boolean
  /** Of the rows of a group only one is on. A second tap turns it off again. */
  group?: string
  onChange: (isOn: boolean) => void
}

/** A row of a list whose whole width ticks it. */
export const tickRow = ({ title, details, isOn, isDisabled, group, onChange }: TickRow) => html`
  <label class="list-group-item item">
    <input
      class="form-check-input"
      type=${group ? 'radio' : 'checkbox'}
      name=${group ?? nothing}
      .checked=${live(isOn)}
      ?disabled=${isDisabled}
      @click=${() => onChange(!isOn)}
    />
    <span><b>${title}</b> ${details.map(detail => (detail ? html`<small>${detail}</small> ` : nothing))}</span>
  </label>`

/**
 * What is ticked after a tap on one of the rows or boxes. It is sorted, as what a form starts with has to be: who ticks
 * one again has changed nothing.
 */
export const ticked = <T>(ids: T[], id: T, isOn: boolean) =>
  (isOn ? [...ids, id] : ids.filter(other => other !== id)).sort()
