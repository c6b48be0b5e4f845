/*
 * Draws one month as a grid of day buttons and tells its owner, through the callbacks in
 * `options`, of taps, holds and wishes for another month. The element doesn't change the month or
 * the chosen days itself, but waits for new options. Its own state is the day that the keyboard is
 * on and whether that day must still take the focus, so a key press that leaves the month goes out
 * through `onMonth` and ends in `updated`.
 */
import { html, LitElement, nothing, type TemplateResult } from 'lit'
import { property } from 'lit/decorators.js'
import { ifDefined } from 'lit/directives/if-defined.js'
import { getMonthName } from '#base/dates'
import { addDays, addMonths, eachDay, endOfMonth, today, weekdayOf } from '#base/days'
import { t } from '#base/translate'
import { longPress } from './longPress'

/** What a day's colour and letter say. */
export type DayStatus =
  'present' | 'half' | 'mixed' | 'approved' | 'absent' | 'leave' | 'holiday' | 'off' | 'pending' | 'schedule'

export interface MonthCalendar {
  /** YYYY-MM */
  month: string
  /**
   * What is known of a day, by its date YYYY-MM-DD; `text` says it in words, `mark` stands for the status's own. It counts
   * as `also` beside its status.
   */
  days: Map<string, { status: DayStatus | ''; text: string; mark?: string; also?: DayStatus }> | undefined
  /** The chosen days. */
  chosen?: string[]
  /** Explains the marks, and counts them if asked to. */
  legend?: 'marks' | 'counts'
  onTap: (date: string) => void
  /** A long press, a right click or the keyboard's menu key. */
  onHold?: (date: string) => void
  /** The user wants to see another month, YYYY-MM. */
  onMonth: (month: string) => void
}

/** What the marks mean. */
export const meanings: [DayStatus, string][] = [
  ['present', 'Present'],
  ['half', 'Half day'],
  ['absent', 'Absent'],
  ['leave', 'Leave'],
  ['approved', 'Approved'],
  ['mixed', 'Mixed day'],
  ['off', 'Weekly off'],
  ['holiday', 'Holiday'],
  ['pending', 'Pending'],
]

/**
 * Sunday comes first, in step with `weekdayOf`, whose 0 puts a date into column 1.
 */
const weekdays = ['Sun', 'Mon', 'Tue', 'Wed', 'Thu', 'Fri', 'Sat']

const moved = (date: string, { days = 0, months = 0 }) => addDays(addMonths(date, months), days)

/**
 * Up and down go by 7 days, one row of the grid. A key that isn't listed is left to the browser.
 */
const steps: Record<string, { days?: number; months?: number }> = {
  ArrowLeft: { days: -1 },
  ArrowRight: { days: 1 },
  ArrowUp: { days: -7 },
  ArrowDown: { days: 7 },
  PageUp: { months: -1 },
  PageDown: { months: 1 },
}

const nameOf = (month: string) => {
  const [year, number] = month.split('-').map(Number) as [number, number]
  return `${t(getMonthName(number))} ${year}`
}

/** A month's name between the ways to the others. */
export function monthHead({ month, onMonth }: Pick<MonthCalendar, 'month' | 'onMonth'>): TemplateResult {
  // Counting from the 1st keeps the day valid in every month: "2025-01" and -1 give 2024-12-01,
  // cut to "2024-12".
  const show = (months: number) => onMonth(moved(`${month}-01`, { months }).slice(0, 7))
  const thisMonth = today().slice(0, 7)
  return html`
    <div class="d-flex align-items-center px-1 pb-2">
      <button class="btn btn-icon" aria-label=${t('Previous month')} @click=${() => show(-1)}>
        <i class="bi bi-chevron-left"></i>
      </button>
      <h2 class="flex-fill text-center" aria-live="polite">${nameOf(month)}</h2>
      ${
        month === thisMonth
          ? nothing
          : html`<button class="btn btn-link" @click=${() => onMonth(thisMonth)}>${t('Today')}</button>`
      }
      <button class="btn btn-icon" aria-label=${t('Next month')} @click=${() => show(1)}>
        <i class="bi bi-chevron-right"></i>
      </button>
    </div>`
}

/** The dates of a month, YYYY-MM-DD. */
export const datesOf = (month: string) => eachDay(`${month}-01`, endOfMonth(`${month}-01`))

/**
 * A click on a weekday's name or a gap finds no date, and the callers do nothing.
 */
const dateOf = (target: EventTarget | null) => (target as Element).closest<HTMLElement>('.day')?.dataset.date

class Calendar extends LitElement {
  @property({ attribute: false }) options!: MonthCalendar
  /** The day that the keyboard is on; it takes the focus once its month is shown. */
  private current = ''
  /**
   * Set by the keys alone, so that a redraw for another reason doesn't pull the focus here.
   */
  private mustFocus = false

  protected override createRenderRoot() {
    return this
  }

  private tap(event: Event) {
    const date = dateOf(event.target)
    if (!date) return
    this.current = date
    this.options.onTap(date)
  }

  /**
   * An arrow function, as the directive calls it without this element as `this`; lit binds `tap`
   * and `key` itself.
   */
  private hold = (target: Element) => {
    const date = dateOf(target)
    if (date) this.options.onHold?.(date)
  }

  private key(event: KeyboardEvent) {
    const step = steps[event.key]
    const date = dateOf(event.target)
    if (!step || !date) return
    event.preventDefault()
    // From 2025-03-31 the right arrow leads to 2025-04-01, so the owner is asked for "2025-04".
    this.current = moved(date, step)
    this.mustFocus = true
    const month = this.current.slice(0, 7)
    // `current` is no reactive property, so within the month the redraw has to be asked for.
    if (month === this.options.month) this.requestUpdate()
    else this.options.onMonth(month)
  }

  protected override updated() {
    if (!this.mustFocus) return
    const day = this.querySelector<HTMLElement>(`[data-date="${this.current}"]`)
    // The day isn't there before the owner has passed its month; the wish for focus stays until an
    // update that has it.
    if (!day) return
    this.mustFocus = false
    day.focus()
  }

  /**
   * Just the first date is given a column, and the rest flow after it: a month that begins on a
   * Wednesday has `weekdayOf` 3 and starts in column 4.
   */
  override render() {
    const { month, days, chosen = [], legend } = this.options
    const dates = datesOf(month)
    // One day takes Tab: the keyboard's, else the first chosen one, else today, each only if it
    // lies in this month, else the 1st. An empty `current` is passed over.
    const reached = [this.current, ...chosen, today()].find(date => date.startsWith(month)) ?? dates[0]
    const name = t(getMonthName(Number(month.slice(5))))
    return html`
      ${monthHead(this.options)}
      <div
        class="cal"
        role="group"
        aria-label=${nameOf(month)}
        @click=${this.tap}
        ${longPress(this.options.onHold && this.hold)}
        @keydown=${this.key}
      >
        ${weekdays.map(day => html`<span aria-hidden="true">${t(day)}</span>`)}
        ${dates.map((date, index) => {
          const day = days?.get(date)
          const isChosen = chosen.includes(date)
          return html`<button
            class="day ${isChosen ? 'active' : ''}"
            type="button"
            data-date=${date}
            data-day=${ifDefined(day?.status || undefined)}
            data-mark=${ifDefined(day?.mark)}
            aria-label="${index + 1} ${name}${day?.text ? `, ${day.text}` : ''}"
            aria-pressed=${isChosen}
            aria-current=${ifDefined(date === today() ? 'date' : undefined)}
            tabindex=${date === reached ? 0 : -1}
            style=${ifDefined(index ? undefined : `grid-column: ${weekdayOf(date) + 1}`)}
          >
            ${index + 1}
          </button>`
        })}
      </div>
      ${legend && days ? this.legend(days, legend === 'counts') : nothing}`
  }

  private legend(days: NonNullable<MonthCalendar['days']>, hasCounts: boolean) {
    const counts = new Map<DayStatus, number>()
    // A day with `also` counts under both: present with leave beside it adds one to each, so the
    // counts can add up to more than the days. An empty status adds nothing.
    for (const { status, also } of days.values())
      for (const one of [status, also]) if (one) counts.set(one, (counts.get(one) ?? 0) + 1)
    return html`<div class="legend" role="group" aria-label=${t('Days this month')}>
      ${meanings
        .filter(([status]) => counts.has(status))
        .map(
          ([status, label]) =>
            html`<span><i data-day=${status}></i>${t(label)}${hasCounts ? ` ${counts.get(status)}` : nothing}</span>`,
        )}
    </div>`
  }
}

customElements.define('hr-month-calendar', Calendar)

/** A month whose days wear their state, to tap, to hold and to walk through with the arrow keys. */
export const monthCalendar = (options: MonthCalendar): TemplateResult =>
  html`<hr-month-calendar class="d-block" .options=${options}></hr-month-calendar>`
