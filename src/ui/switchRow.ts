import { html, noChange, nothing, type TemplateResult } from 'lit'
import { Directive, directive, type PropertyPart } from 'lit/directive.js'

interface SwitchRow {
  label: string
  detail?: string
  icon?: TemplateResult
  isOn: boolean
  isDisabled?: boolean
  onChange: (isOn: boolean) => unknown
}

/** The switches whose change is on its way, with what their screens have said of them since. */
const changing = new Map<HTMLInputElement, boolean | undefined>()

/** A switch stays as it was tapped until it is known what becomes of that. */
class Tapped extends Directive {
  render(isOn: boolean) {
    return isOn
  }

  override update({ element }: PropertyPart, [isOn]: [boolean]) {
    const input = element as HTMLInputElement
    if (changing.has(input)) changing.set(input, isOn)
    else input.checked = isOn
    return noChange
  }
}

const tapped = directive(Tapped)

/** Taps that come meanwhile follow as one change, so that the last one holds. */
async function change(input: HTMLInputElement, onChange: SwitchRow['onChange']) {
  if (changing.has(input)) return
  let isOn = !input.checked
  changing.set(input, undefined)
  try {
    while (input.checked !== isOn) {
      const wanted = input.checked
      await onChange(wanted)
      isOn = wanted
    }
  } finally {
    input.checked = changing.get(input) ?? isOn
    changing.delete(input)
  }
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
      .checked=${tapped(isOn)}
      ?disabled=${isDisabled}
      @change=${(event: Event) => change(event.target as HTMLInputElement, onChange)}
    />
  </label>`
