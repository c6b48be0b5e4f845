import { html, nothing, type TemplateResult } from 'lit'
import { ifDefined } from 'lit/directives/if-defined.js'
import { live } from 'lit/directives/live.js'
import { t } from '#base/translate'
import { entry, standing } from './entry'
import { atMost, inTurn, type Typing } from './typing'

export interface Field {
  id: string
  label: string
  value: string | number | undefined
  type?: 'text' | 'password' | 'email' | 'tel' | 'number' | 'date' | 'time' | 'month' | 'search' | 'textarea'
  /** What is wrong with the value; shown under the field. */
  error?: string
  isRequired?: boolean
  isDisabled?: boolean
  isReadonly?: boolean
  min?: string | number
  max?: string | number
  step?: string | number
  /** Beside `typing`, which may drop some of it, a longer text is a fault; else it can't be typed. */
  maxLength?: number
  /** Shows how much of `maxLength` is used; a longer text is not cut, but marked. */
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
  onFocus?: () => void
  /** A button at the field's end. */
  button?: { label: string; icon: TemplateResult; onClick: () => void }
}

const valueOf = (event: Event) => (event.target as HTMLInputElement).value

/** What is wrong, under the control with this id; or under anything else, without one. */
export const faultText = (error: string | undefined, id?: string) =>
  error
    ? html`<p class="invalid-feedback d-block" id=${ifDefined(id && `${id}_error`)} role="alert">${error}</p>`
    : nothing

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
  const classes = `form-control ${error ? 'is-invalid' : ''}`
  const describedBy = error ? `${id}_error` : undefined
  const rule = options.typing
  const typing = rule && maxLength && !hasCounter ? inTurn(rule, atMost(maxLength)) : rule
  const { onInput, onChange, onKeydown, onKeyup, onBlur } = entry({
    ...options,
    value: String(value),
    typing,
  })
  return html`
    <div class="form-floating">
      ${
        type === 'textarea'
          ? html`<textarea
              class=${classes}
              id=${id}
              placeholder=" "
              .value=${standing(String(value), typing)}
              maxlength=${ifDefined(hasCounter || typing ? undefined : maxLength)}
              aria-describedby=${ifDefined(describedBy)}
              aria-invalid=${error ? 'true' : nothing}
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
              .value=${standing(String(value), typing)}
              min=${ifDefined(options.min)}
              max=${ifDefined(options.max)}
              step=${ifDefined(options.step)}
              maxlength=${ifDefined(hasCounter || typing ? undefined : maxLength)}
              inputmode=${ifDefined(options.inputMode)}
              autocomplete=${(options.autocomplete ?? 'off') as AutoFill}
              autocapitalize=${ifDefined(options.autocapitalize)}
              enterkeyhint=${ifDefined(options.enterKeyHint)}
              aria-describedby=${ifDefined(describedBy)}
              aria-invalid=${error ? 'true' : nothing}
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
              @click=${options.button.onClick}
            >
              ${options.button.icon}
            </button>`
          : nothing
      }
      ${options.note ? html`<small class="text-primary">${options.note}</small>` : nothing} ${faultText(error, id)}
      ${
        hasCounter && maxLength
          ? html`<small class=${String(value).length > maxLength ? 'text-danger-emphasis' : 'text-primary'}
              >${String(value).length} / ${maxLength}</small
            >`
          : nothing
      }
    </div>`
}

export interface Choice {
  value: string | number
  label: string
  isDisabled?: boolean
}

/** Leaves out what has no name to choose it by, unless it is chosen already. */
export const withNames = <T extends { value: unknown; label: string }>(
  choices: readonly T[],
  chosen: unknown,
) => choices.filter(({ value, label }) => label || String(value) === String(chosen))

export interface Select {
  id: string
  label: string
  value: string | number | undefined
  choices: Choice[]
  /** Stands first and chooses nothing. */
  empty?: string
  error?: string
  isRequired?: boolean
  isDisabled?: boolean
  onChange: (value: string) => void
}

/** A labelled list to choose one entry from. */
export const select = (options: Select): TemplateResult => html`
  <div class="form-floating">
    <select
      class="form-select ${options.error ? 'is-invalid' : ''}"
      id=${options.id}
      aria-describedby=${ifDefined(options.error ? `${options.id}_error` : undefined)}
      aria-invalid=${options.error ? 'true' : nothing}
      ?required=${options.isRequired}
      ?disabled=${options.isDisabled}
      @change=${(event: Event) => options.onChange(valueOf(event))}
    >
      ${
        options.empty === undefined
          ? nothing
          : html`<option value="" ?selected=${!options.value && options.value !== 0}>${options.empty}</option>`
      }
      ${withNames(options.choices, options.value).map(
        ({ value, label, isDisabled }) =>
          html`<option
            value=${value}
            .selected=${live(String(value) === String(options.value))}
            ?disabled=${isDisabled}
          >
            ${label}
          </option>`,
      )}
    </select>
    <label for=${options.id}>${options.label}</label>
    ${faultText(options.error, options.id)}
  </div>`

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

interface Radios<Value> {
  id: string
  label: string
  value: Value | undefined
  choices: readonly { value: Value; label: string; detail?: string | TemplateResult; isDisabled?: boolean }[]
  error?: string
  /** Side by side, for short answers such as Yes and No. */
  isInline?: boolean
  isDisabled?: boolean
  onChange: (value: NoInfer<Value>) => void
}

/** A question whose few answers are all in sight. */
export function radios<const Value>(options: Radios<Value>): TemplateResult {
  const { id, label, value, choices, error, isInline, isDisabled, onChange } = options
  return html`
    <fieldset role="radiogroup" aria-describedby=${error ? `${id}_error` : nothing} ?disabled=${isDisabled}>
      <legend class="h2">${label}</legend>
      <div class=${isInline ? 'd-flex flex-wrap w-100' : 'w-100 d-grid'}>
        ${choices.map(
          (choice, index) => html`<label class="form-check ${isInline ? 'me-4' : ''}"
            ><input
              class="form-check-input ${error ? 'is-invalid' : ''}"
              id=${index ? nothing : id}
              type="radio"
              name=${id}
              .checked=${live(choice.value === value)}
              ?disabled=${choice.isDisabled}
              @change=${() => onChange(choice.value)}
            /><span>${choice.label} ${choice.detail ? html`<small>${choice.detail}</small>` : nothing}</span></label
          >`,
        )}
      </div>
      ${faultText(error, id)}
    </fieldset>`
}
