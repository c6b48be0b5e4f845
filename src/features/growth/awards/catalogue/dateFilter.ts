import { isDay } from '#base/days'
import { type AnyView, html, nothing, type TemplateResult, t } from '#frame/view'
import { field } from '#ui/field'

const none = { FromDate: '', ToDate: '' }

/** Two dates that narrow a list, behind a button beside its search box. */
export class DateFilter {
  /** The last range that was in order. */
  range = none
  #entered = none
  #isOpen = false
  readonly #host: AnyView
  readonly #onChange: () => unknown

  constructor(host: AnyView, onChange: () => unknown) {
    this.#host = host
    this.#onChange = onChange
  }

  get #isReversed() {
    const { FromDate, ToDate } = this.#entered
    return isDay(FromDate) && isDay(ToDate) && FromDate > ToDate
  }

  #enter(dates: Partial<typeof none>) {
    this.#entered = { ...this.#entered, ...dates }
    this.#host.requestUpdate()
    const { FromDate, ToDate } = this.#entered
    const isHalfTyped = [FromDate, ToDate].some(date => date && !isDay(date))
    if (isHalfTyped || this.#isReversed || (FromDate === this.range.FromDate && ToDate === this.range.ToDate))
      return
    this.range = this.#entered
    this.#onChange()
  }

  #toggle = () => {
    this.#isOpen = !this.#isOpen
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
