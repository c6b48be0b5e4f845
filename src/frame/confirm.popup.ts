import type { TemplateResult } from 'lit'
import { now } from '#base/clock'
import { formatDate } from '#base/formatDate'
import { Happening } from '#base/happening'
import { lines } from '#base/lines'
import { plainSigns } from '#base/plainText'
import { askBeforeLoss } from './entered'
import { html, nothing, state, t, View } from './view'

export interface ConfirmOptions {
  title?: string
  message?: string
  /** What else is to be read first. */
  content?: TemplateResult
  /** The confirming button's label: name what it does. */
  btnText?: string
  cancelText?: string
  /** The confirming button refuses or deletes something. */
  isDanger?: boolean
  /** Offers a remark; "required" asks for one. */
  remark?: boolean | 'required'
  /** What the remark starts with. */
  remarkText?: string
  /** The record that it is about, such as "request 12", where neither a popup nor its page is given that alone. */
  about?: string
  /** What the user has typed in place of that, before it was refused. */
  typed?: string
  remarkLabel?: string
  /** The longest remark in 16-bit units; shows a counter. */
  remarkLimit?: number
  /** Offers these numbers of days, counted from `from`. */
  days?: { choices: number[]; from?: number }
  /** Label of a box to tick. */
  checkBox?: string
  /** Tells whether the box was ticked by a user who declined. */
  onDecline?: (isChecked: boolean) => void
}

export interface Confirmed {
  remark: string
  isChecked: boolean
  days?: number
  /** The date that the chosen days lead to. */
  until?: string
}

/** 05-Sep-2024 */
const untilName = (date: Date) =>
  formatDate(date, { day: '2-digit', month: 'short', year: 'numeric' }).replaceAll('\u00a0', '-')

/** A question that takes a remark is on show. */
export const remarkAsked = new Happening<[question: Confirm]>()

/** A question; gives what was filled in, or nothing where the user declined. */
export class Confirm extends View<ConfirmOptions, Confirmed> {
  override className = 'modal show d-block'
  @state() remark = ''
  @state() private isChecked = false
  @state() private days?: number
  @state() private isMissing = false

  constructor() {
    super()
    askBeforeLoss(this, this)
  }

  get isUnsent() {
    return !!this.remark.trim() && this.remark !== this.options.remarkText
  }

  letGo() {
    this.remark = ''
  }

  override connectedCallback() {
    super.connectedCallback()
    if (this.options.remark) this.remark = this.options.typed ?? this.options.remarkText ?? ''
    this.days = this.options.days?.choices[0]
    if (this.options.remark) remarkAsked.tell(this)
  }

  private get until() {
    const { from = now() } = this.options.days ?? {}
    const date = new Date(from)
    date.setDate(date.getDate() + (this.days ?? 0))
    return date
  }

  private submit(event: Event) {
    event.preventDefault()
    const { remark, remarkLimit, days } = this.options
    this.isMissing = remark === 'required' && !this.remark.trim()
    if (this.isMissing || (remarkLimit && this.remark.length > remarkLimit)) {
      this.querySelector('textarea')?.focus()
      return
    }
    this.close({
      remark: plainSigns(this.remark),
      isChecked: this.isChecked,
      days: this.days,
      until: days && this.until.toISOString(),
    })
  }

  private decline() {
    this.options.onDecline?.(this.isChecked)
    this.close()
  }

  override render() {
    const { title, message, content, btnText, cancelText, isDanger, remark, days, checkBox } = this.options
    this.ariaLabel = title || message || ''
    this.ariaDescription = (title && message) || null
    return html`
      <form class="modal-dialog modal-dialog-centered" novalidate @submit=${this.submit}>
        <div class="modal-content">
          <div class="modal-body">
            ${title ? html`<h2>${title}</h2>` : nothing}
            ${message ? html`<p>${lines(message)}</p>` : nothing}
            ${content ?? nothing}
            ${remark ? this.remarkBox() : nothing}
            ${days ? this.dayChoice(days.choices) : nothing}
            ${
              checkBox
                ? html`<label class="form-check mt-2"
                    ><input
                      class="form-check-input"
                      type="checkbox"
                      @change=${(event: Event) => {
                        this.isChecked = (event.target as HTMLInputElement).checked
                      }}
                    />${checkBox}</label
                  >`
                : nothing
            }
          </div>
          <div class="modal-footer">
            <button class="btn btn-light" type="button" @click=${this.decline}>${cancelText ?? t('Cancel')}</button>
            <button class="btn ${isDanger ? 'btn-danger' : 'btn-primary'}">${btnText ?? t('Ok')}</button>
          </div>
        </div>
      </form>`
  }

  private remarkBox() {
    const { remarkLabel = t('Remark'), remarkLimit } = this.options
    const isLong = !!remarkLimit && this.remark.length > remarkLimit
    return html`
      <div class="form-floating mt-3">
        <textarea
          class="form-control ${this.isMissing || isLong ? 'is-invalid' : ''}"
          id="rejection_reason_h"
          placeholder=" "
          aria-invalid=${this.isMissing || isLong ? 'true' : 'false'}
          ?required=${this.options.remark === 'required'}
          .value=${this.remark}
          @input=${(event: Event) => {
            this.remark = (event.target as HTMLTextAreaElement).value
            this.isMissing = false
          }}
        ></textarea>
        <label for="rejection_reason_h">${remarkLabel}</label>
        ${this.isMissing ? html`<p class="invalid-feedback" role="alert">${t('Please enter a remark')}</p>` : nothing}
      </div>
      ${
        remarkLimit
          ? html`<small class=${isLong ? 'text-danger-emphasis' : ''}>${this.remark.length} / ${remarkLimit}</small>`
          : nothing
      }`
  }

  private dayChoice(choices: number[]) {
    return html`
      <div class="form-floating mt-3">
        <select
          class="form-select"
          id="revised_number_of_days_h"
          @change=${(event: Event) => {
            this.days = Number((event.target as HTMLSelectElement).value)
          }}
        >
          ${choices.map(days => html`<option>${days}</option>`)}
        </select>
        <label for="revised_number_of_days_h">${t('Days')}</label>
      </div>
      <p class="mt-2">${untilName(this.until)}</p>`
  }
}

export default Confirm
