/*
 * Holds a start and an end date behind a toggle button and gives its host a range to query by.
 * What was typed and what the host may use are kept apart: a change updates the entered dates,
 * reaches the range only if they are in order, and then asks the host to redraw.
 */
import { type AnyView, html, nothing, type TemplateResult, t } from '#frame/view'
import { field } from '#ui/field'

/**
 * Not changed in place, since #enter builds a new object; that lets both fields start from this
 * one.
 */
const none = { FromDate: '', ToDate: '' }

/** Two dates that narrow a list, behind a button beside its search box. */
export class DateFilter {
  /** The last range that was in order. */
  range = none
  #entered = none
  #isOpen = false
  readonly #host: AnyView

  constructor(host: AnyView) {
    this.#host = host
  }

  get #isReversed() {
    const { FromDate, ToDate } = this.#entered
    // A date input gives YYYY-MM-DD, which sorts as text in date order. The end is tested first
    // because '2026-12-01' > '' is true, and a range without an end would count as reversed.
    return !!ToDate && FromDate > ToDate
  }

  #enter(dates: Partial<typeof none>) {
    this.#entered = { ...this.#entered, ...dates }
    // With a start of 2026-12-01 entered first and then an end of 2026-11-01, the range keeps the
    // start alone while the form shows both dates and the error.
    if (!this.#isReversed) this.range = this.#entered
    this.#host.requestUpdate()
  }

  #toggle = () => {
    this.#isOpen = !this.#isOpen
    // Opening and closing both clear the dates, so a shut form can't go on narrowing the list
    // unseen.
    this.#enter(none)
  }

  #date(name: keyof typeof none, label: string, error?: string) {
    const onInput = (value: string) => this.#enter({ [name]: value })
    return html`<div class="col-6">${field({ id: name, label, type: 'date', value: this.#entered[name], error, onInput })}</div>`
  }

  show(searchBox: TemplateResult): TemplateResult {
    const error = this.#isReversed ? t('The start date cannot be after the end date.') : undefined
    return html`
      <div class="d-flex gap-2 align-items-start">
        <div class="flex-fill">${searchBox}</div>
        <button class="btn btn-light btn-icon" aria-label=${t('Dates')} aria-expanded=${this.#isOpen} @click=${this.#toggle}>
          <i class="bi bi-calendar-event"></i>
        </button>
      </div>
      ${
        this.#isOpen
          ? html`<div class="form mb-2">
              <div class="row">${this.#date('FromDate', t('From'))} ${this.#date('ToDate', t('To'), error)}</div>
              ${
                this.#entered.FromDate || this.#entered.ToDate
                  ? html`<button class="btn btn-link" @click=${() => this.#enter(none)}>${t('Clear dates')}</button>`
                  : nothing
              }
            </div>`
          : nothing
      }`
  }
}
