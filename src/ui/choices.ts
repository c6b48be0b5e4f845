/*
 * Draws the controls with which a form lets the user choose one entry: a native list, a searched
 * one for more than 300 choices, or radio buttons. `select` picks between the two lists by the
 * number of choices alone, and both use `withNames` to deal with entries that have no label. None
 * of the controls keeps the choice: the caller passes the value in, hears of a change through
 * `onChange` and draws again with the new value.
 */
import './choices.css'
import { html, nothing, type TemplateResult } from 'lit'
import { ifDefined } from 'lit/directives/if-defined.js'
import { live } from 'lit/directives/live.js'
import { type Choice, isSameChoice, withNames } from './choice'
import { faultText, noteText } from './field'
import { searchSelect } from './searchList'

export type { Choice }

/** Nobody scrolls through more. */
const mostScrolled = 300

/** What is chosen already has no name before its list has come: "Select" would say that there is nothing. */
const offered = ({ choices, value }: Select): readonly Choice[] =>
  value && !choices.length ? [{ value, label: '…', isDisabled: true }] : withNames(choices, value)

export interface Select {
  id: string
  label: string
  value: string | number | undefined
  choices: Choice[]
  /** Stands first and chooses nothing. */
  empty?: string
  error?: string
  /** A short line under the list. */
  note?: string
  isRequired?: boolean
  isDisabled?: boolean
  /**
   * Gets text even where the choice's value is a number: 5 arrives as "5". The entry that chooses
   * nothing arrives as ''.
   */
  onChange: (value: string) => void
}

/** A labelled list to choose one entry from; a long one is searched. */
export const select = (options: Select): TemplateResult =>
  options.choices.length > mostScrolled ? searched(options) : scrolled(options)

/** What chooses nothing stands in the emptied field. */
function searched({ choices, empty, onChange, ...options }: Select) {
  // A choice whose value is '' leaves the list and lends its label to the emptied field, unless
  // `empty` is given. The comparison is strict, so a choice of 0 stays in the list.
  const none = choices.find(({ value }) => value === '')
  const mayBeEmpty = empty !== undefined || (none && !none.isDisabled)
  return searchSelect({
    ...options,
    choices: withNames(none ? choices.filter(choice => choice !== none) : choices, options.value),
    empty: empty ?? none?.label,
    // Where nothing may not be chosen, an emptied field isn't told, and the caller keeps its last
    // value. A choice of 0 comes as "0", which is truthy and passes.
    onChange: value => {
      if (value || mayBeEmpty) onChange(value)
    },
  })
}

/**
 * `live` compares with what the page really shows, so drawing again also puts back a choice that
 * the user changed but the caller did not take over.
 */
const scrolled = (options: Select): TemplateResult => html`
  <div class="form-floating">
    <select
      class="form-select ${options.error ? 'is-invalid' : ''}"
      id=${options.id}
      aria-describedby=${ifDefined(options.error ? `${options.id}_error` : undefined)}
      aria-invalid=${options.error ? 'true' : 'false'}
      ?required=${options.isRequired}
      ?disabled=${options.isDisabled}
      @change=${(event: Event) => options.onChange((event.target as HTMLSelectElement).value)}
    >
      ${
        options.empty === undefined
          ? nothing
          : html`<option value="" ?selected=${!options.value && options.value !== 0}>${options.empty}</option>`
      }
      ${offered(options).map(
        ({ value, label, isDisabled }) =>
          html`<option
            value=${value}
            .selected=${live(isSameChoice(value, options.value))}
            ?disabled=${isDisabled}
          >
            ${label}
          </option>`,
      )}
    </select>
    <label for=${options.id}>${options.label}</label>
    ${noteText(options.note)} ${faultText(options.error, options.id)}
  </div>`

interface Radios<Value> {
  id: string
  label: string
  value: Value | undefined
  choices: readonly { value: Value; label: string; detail?: string | TemplateResult; isDisabled?: boolean }[]
  error?: string
  isRequired?: boolean
  /** Side by side, for short answers such as Yes and No. */
  isInline?: boolean
  isDisabled?: boolean
  /**
   * `NoInfer` keeps the handler's parameter from deciding `Value`: the type comes from `value` and
   * `choices` alone.
   */
  onChange: (value: NoInfer<Value>) => void
}

/** A question whose few answers are all in sight. */
export function radios<const Value>(options: Radios<Value>): TemplateResult {
  // The id also serves as the `name` that joins the inputs into one group, so two questions on a
  // page need different ids. Only the first input carries it as its own id.
  const { id, label, value, choices, error, isRequired, isInline, isDisabled, onChange } = options
  return html`
    <fieldset
      role="radiogroup"
      aria-describedby=${error ? `${id}_error` : nothing}
      aria-required=${isRequired ? 'true' : nothing}
      ?disabled=${isDisabled}
    >
      <legend class="h2">${label}</legend>
      <div class=${isInline ? 'd-flex flex-wrap w-100' : 'w-100 d-grid'}>
        ${choices.map(
          (choice, index) => html`<label class="form-check ${isInline ? 'me-4' : ''}"
            ><input
              class="form-check-input ${error ? 'is-invalid' : ''}"
              id=${index ? nothing : id}
              type="radio"
              name=${id}
              .checked=${live(isSameChoice(choice.value, value))}
              ?disabled=${choice.isDisabled}
              @change=${() => onChange(choice.value)}
            /><span>${`${choice.label} `}${choice.detail ? html`<small>${choice.detail}</small>` : nothing}</span></label
          >`,
        )}
      </div>
      ${faultText(error, id)}
    </fieldset>`
}
