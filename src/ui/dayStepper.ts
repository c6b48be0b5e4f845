import './dayStepper.css'
import { html, type TemplateResult } from 'lit'
import { ifDefined } from 'lit/directives/if-defined.js'
import { formatDate, readDate } from '#base/dates'
import { addDays, today } from '#base/days'
import { textMessages } from '#base/texts'
import { t } from '#base/translate'
import { alert } from '#frame/popups'

/** Tue 17 March 2026 */
export const dayInWords = (date: string) =>
  formatDate(readDate(date), { weekday: 'short', day: 'numeric', month: 'long', year: 'numeric' }).replace(
    ',',
    '',
  )

interface DayStepper {
  /** YYYY-MM-DD */
  date: string
  /** The days that can be shown; nothing can be chosen before they are known. */
  limits?: { first: string; last: string }
  /** The first day that the date picker offers, where the arrows go further back. */
  earliest?: string
  /** The last day that it offers; none after today unless given. */
  latest?: string
  /** Told of a typed day outside the limits, where the arrow ends with them. */
  refusal?: string
  onDate: (date: string) => void
}

/** A day between the ways to those beside it; a tap on it opens a date picker. */
export function dayStepper(options: DayStepper): TemplateResult {
  const { date, limits, earliest = limits?.first, latest = today(), refusal, onDate } = options
  const show = (day: string) => {
    if (limits && limits.first <= day && day <= limits.last) return onDate(day)
    alert({
      title: t(textMessages.messageTitle.sorry),
      message: refusal ?? t('You have exceeded the current cycle limit!'),
    })
  }
  const move = (days: number) => show(addDays(date, days))
  const settle = (event: Event) => {
    const input = event.target as HTMLInputElement
    const day = input.value
    input.classList.remove('is-typed')
    input.value = date
    if (day && day !== date) show(day)
  }
  /** Each key changes the date: what is typed counts once the field is left, or at Enter. */
  const press = (event: KeyboardEvent) => {
    const input = event.target as HTMLInputElement
    if (/^(\d|Backspace|Delete|ArrowUp|ArrowDown)$/.test(event.key) && !event.altKey)
      input.classList.add('is-typed')
    if (event.key !== 'Enter') return
    event.preventDefault()
    if (input.matches('.is-typed')) settle(event)
    else input.showPicker()
  }
  const change = (event: Event) => {
    if (!(event.target as Element).matches('.is-typed')) settle(event)
  }
  return html`
    <div class="d-flex align-items-center px-1 pb-2" role="group" aria-label=${t('Day')}>
      <button class="btn btn-icon" ?disabled=${!limits} aria-label=${t('Previous day')} @click=${() => move(-1)}>
        <i class="bi bi-chevron-left"></i>
      </button>
      <div class="day-picker flex-fill text-center">
        <h2 class="btn btn-link" aria-live="polite">
          <span>${dayInWords(date).replaceAll('\u00a0', ' ')}</span><i class="bi bi-calendar-event"></i>
        </h2>
        <input
          type="date"
          aria-label=${t('Date')}
          ?disabled=${!limits}
          .value=${date}
          min=${ifDefined(earliest)}
          max=${ifDefined(limits && [limits.last, latest].sort()[0])}
          @change=${change}
          @keydown=${press}
          @blur=${settle}
        />
      </div>
      <button class="btn btn-icon" ?disabled=${!limits || (!!refusal && date >= limits.last)} aria-label=${t('Next day')} @click=${() => move(1)}>
        <i class="bi bi-chevron-right"></i>
      </button>
    </div>`
}
