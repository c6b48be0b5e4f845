import { html, nothing, type TemplateResult } from 'lit'
import { ifDefined } from 'lit/directives/if-defined.js'
import { live } from 'lit/directives/live.js'
import { t } from '#frame/translate'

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
  maxLength?: number
  /** Shows how much of `maxLength` is used; a longer text is not cut, but marked. */
  hasCounter?: boolean
  inputMode?: 'text' | 'numeric' | 'decimal' | 'tel' | 'email'
  autocomplete?: string
  autocapitalize?: 'none' | 'characters' | 'words'
  enterKeyHint?: 'go' | 'next' | 'done' | 'search' | 'send'
  onInput?: (value: string) => void
  onChange?: (value: string) => void
  onFocus?: () => void
  /** A button at the field's end. */
  button?: { label: string; icon: TemplateResult; onClick: () => void }
}

const valueOf = (event: Event) => (event.target as HTMLInputElement).value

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
  const onInput = (event: Event) => options.onInput?.(valueOf(event))
  const onChange = (event: Event) => options.onChange?.(valueOf(event))
  return html`
    <div class="form-floating">
      ${
        type === 'textarea'
          ? html`<textarea
              class=${classes}
              id=${id}
              placeholder=" "
              .value=${live(String(value))}
              maxlength=${ifDefined(hasCounter ? undefined : maxLength)}
              aria-describedby=${ifDefined(describedBy)}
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
              .value=${live(String(value))}
              min=${ifDefined(options.min)}
              max=${ifDefined(options.max)}
              step=${ifDefined(options.step)}
              maxlength=${ifDefined(hasCounter ? undefined : maxLength)}
              inputmode=${ifDefined(options.inputMode)}
              autocomplete=${(options.autocomplete ?? 'off') as AutoFill}
              autocapitalize=${ifDefined(options.autocapitalize)}
              enterkeyhint=${ifDefined(options.enterKeyHint)}
              aria-describedby=${ifDefined(describedBy)}
              ?required=${options.isRequired}
              ?disabled=${options.isDisabled}
              ?readonly=${options.isReadonly}
              @input=${onInput}
              @change=${onChange}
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
      ${error ? html`<p class="invalid-feedback" id="${id}_error" role="alert">${error}</p>` : nothing}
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
      ?required=${options.isRequired}
      ?disabled=${options.isDisabled}
      @change=${(event: Event) => options.onChange(valueOf(event))}
    >
      ${
        options.empty === undefined
          ? nothing
          : html`<option value="" ?selected=${!options.value && options.value !== 0}>${options.empty}</option>`
      }
      ${options.choices.map(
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
    ${options.error ? html`<p class="invalid-feedback" id="${options.id}_error" role="alert">${options.error}</p>` : nothing}
  </div>`

/** A box to tick, or a switch. */
export const tick = (options: {
  label: string
  isOn: boolean
  isSwitch?: boolean
  isDisabled?: boolean
  onChange: (isOn: boolean) => void
}): TemplateResult => html`
  <label class="form-check ${options.isSwitch ? 'form-switch' : ''}"
    ><input
      class="form-check-input"
      type="checkbox"
      role=${ifDefined(options.isSwitch ? 'switch' : undefined)}
      .checked=${live(options.isOn)}
      ?disabled=${options.isDisabled}
      @change=${(event: Event) => options.onChange((event.target as HTMLInputElement).checked)}
    />${options.label}</label
  >`
