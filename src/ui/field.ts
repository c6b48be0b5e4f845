import { html, nothing, type TemplateResult } from 'lit'
import { ifDefined } from 'lit/directives/if-defined.js'
import { live } from 'lit/directives/live.js'
import { t } from '#base/translate'
import { entry, limit, standing } from './entry'
import { atMost, inTurn, type Typing } from './typing'

export interface Field {
  id: string
  label: string
  value: string | number | undefined
  /** The value is on record, or the app's own: it isn't judged, even if somebody has typed the same elsewhere. */
  isGiven?: boolean
  type?: 'text' | 'password' | 'email' | 'tel' | 'number' | 'date' | 'time' | 'month' | 'search' | 'textarea'
  /** What is wrong with the value; shown under the field. */
  error?: string
  isRequired?: boolean
  isDisabled?: boolean
  isReadonly?: boolean
  min?: string | number
  max?: string | number
  step?: string | number
  /** A longer text isn't cut: it stands, and the form's check names it. */
  maxLength?: number
  /** Shows how much of `maxLength` is used. A longer text is marked, and only the form's own rules may refuse it. */
  hasCounter?: boolean
  /** A short line under the field, where a counter would stand. */
  note?: string
  /** What may be entered. For numbers give an `inputMode`: a field of the type `number` hides what was typed. */
  typing?: Typing
  inputMode?: 'text' | 'numeric' | 'decimal' | 'tel' | 'email'
  autocomplete?: string
  autocapitalize?: 'none' | 'characters' | 'words'
  enterKeyHint?: 'go' | 'next' | 'done' | 'search' | 'send'
  /** A date or time is told once it is whole. */
  onInput?: (value: string) => void
  onChange?: (value: string) => void
  /** The user has left it with another value, which `typing` lets stand: the place to round it. */
  onLeave?: (value: string) => void
  onFocus?: () => void
  /** A button at the field's end. */
  button?: {
    label: string
    icon: TemplateResult
    /** The keyboard needs it not: the Tab key goes on to the next field. */
    isSkipped?: boolean
    onClick: () => void
  }
}

/** What is wrong, under the control with this id; or under anything else, without one. */
export const faultText = (error: string | undefined, id?: string) =>
  error
    ? html`<p class="invalid-feedback d-block" id=${ifDefined(id && `${id}_error`)} role="alert">${error}</p>`
    : nothing

/** A short line under the control. */
export const noteText = (note: string | undefined) =>
  note ? html`<small class="text-primary">${note}</small>` : nothing

/** Shows and hides what is typed into the password field beside the button. */
function togglePassword(event: Event) {
  const button = event.currentTarget as HTMLElement
  const input = button.parentElement!.querySelector('input')!
  const isHidden = input.type === 'password'
  input.type = isHidden ? 'text' : 'password'
  button.ariaPressed = String(isHidden)
}

/** A labelled field. */
export function field(options: Field): TemplateResult {
  const { id, label, value = '', type = 'text', error, maxLength, hasCounter } = options
  const isEmptyDate = !value && ['date', 'time', 'month'].includes(type)
  const classes = `form-control ${error ? 'is-invalid' : ''} ${isEmptyDate ? 'is-empty' : ''}`
  // Without it a browser calls each required field wrong that is still empty.
  const isInvalid = error ? 'true' : 'false'
  const describedBy = error ? `${id}_error` : undefined
  const rule = options.typing
  const longest = maxLength && !hasCounter && atMost(maxLength)
  const isInCapitals = rule?.('a', '') === 'A'
  const typing = rule && longest ? inTurn(rule, longest) : longest || rule
  const { onInput, onChange, onKeydown, onKeyup, onBlur } = entry({
    ...options,
    value: String(value),
    typing,
    onChange(left) {
      options.onChange?.(left)
      if (!left || !typing?.fault?.(left)) options.onLeave?.(left)
    },
  })
  return html`
    <div class="form-floating">
      ${
        type === 'textarea'
          ? html`<textarea
              class=${classes}
              id=${id}
              placeholder=" "
              .value=${standing(String(value), typing, options.isGiven)}
              aria-describedby=${ifDefined(describedBy)}
              aria-invalid=${isInvalid}
              ?required=${options.isRequired}
              ?disabled=${options.isDisabled}
              ?readonly=${options.isReadonly}
              @input=${onInput}
              @change=${onChange}
              @focus=${options.onFocus}
            ></textarea>`
          : html`<input
              class=${classes}
              id=${id}
              type=${type}
              placeholder=" "
              .value=${standing(String(value), typing, options.isGiven)}
              min=${limit(options.min)}
              max=${limit(options.max)}
              step=${limit(options.step)}
              inputmode=${ifDefined(options.inputMode)}
              autocomplete=${(options.autocomplete ?? 'off') as AutoFill}
              autocapitalize=${ifDefined(options.autocapitalize ?? (isInCapitals ? 'characters' : undefined))}
              enterkeyhint=${ifDefined(options.enterKeyHint)}
              aria-describedby=${ifDefined(describedBy)}
              aria-invalid=${isInvalid}
              ?required=${options.isRequired}
              ?disabled=${options.isDisabled}
              ?readonly=${options.isReadonly}
              @input=${onInput}
              @change=${onChange}
              @keydown=${onKeydown}
              @keyup=${onKeyup}
              @blur=${onBlur}
              @focus=${options.onFocus}
            />`
      }
      <label for=${id}>${label}</label>
      ${
        type === 'password'
          ? html`<button class="btn btn-icon" type="button" aria-label=${t('Show password')} @click=${togglePassword}>
              <i class="bi bi-eye"></i>
            </button>`
          : nothing
      }
      ${
        options.button
          ? html`<button
              class="btn btn-icon"
              type="button"
              aria-label=${options.button.label}
              tabindex=${options.button.isSkipped ? -1 : nothing}
              @click=${options.button.onClick}
            >
              ${options.button.icon}
            </button>`
          : nothing
      }
      ${noteText(options.note)} ${faultText(error, id)}
      ${
        hasCounter && maxLength
          ? html`<small class=${String(value).length > maxLength ? 'text-danger-emphasis' : 'text-primary'}
              >${String(value).length} / ${maxLength}</small
            >`
          : nothing
      }
    </div>`
}

interface Tick {
  id?: string
  label: string | TemplateResult
  isOn: boolean
  error?: string
  isSwitch?: boolean
  isDisabled?: boolean
  onChange: (isOn: boolean) => void
}

/** A box to tick, or a switch. */
export const tick = ({
  id,
  label,
  isOn,
  error,
  isSwitch,
  isDisabled,
  onChange,
}: Tick): TemplateResult => html`
  <label class="form-check ${isSwitch ? 'form-switch' : ''}"
    ><input
      class="form-check-input ${error ? 'is-invalid' : ''}"
      id=${ifDefined(id)}
      type="checkbox"
      role=${ifDefined(isSwitch ? 'switch' : undefined)}
      aria-describedby=${error && id ? `${id}_error` : nothing}
      aria-invalid=${error ? 'true' : nothing}
      .checked=${live(isOn)}
      ?disabled=${isDisabled}
      @change=${(event: Event) => onChange((event.target as HTMLInputElement).checked)}
    />${label}</label
  >${faultText(error, id)}`
