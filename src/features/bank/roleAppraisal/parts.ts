import './roleAppraisal.css'
import { lines } from '#base/lines'
import { html, nothing, type TemplateResult, t } from '#frame/view'
import { entry, standing } from '#ui/entry'
import { facts } from '#ui/facts'
import { faultText } from '#ui/field'
import { numeric } from '#ui/numeric'
import { avatar } from '#ui/person'
import type { RoleHolder } from './roleList'

/** Stands over the lists in which a RepA may give discretionary scores. */
export const discretionaryNote = () => html`<p class="small text-danger-emphasis px-1 mb-2">
  ${t('Note : Discretionary score of 20/20 can be given only to 50% of Reportees REPA wise for budgetary and measurable role')}
</p>`

/** Whose role a sheet is about, and what there is to know of it. */
export const roleSummary = (values: Record<string, unknown>, person?: RoleHolder): TemplateResult => html`
  ${
    person
      ? html`<div class="item p-0">
          ${avatar(person.employeeName, person.employeePhoto)}
          <span><b>${person.employeeName || '-'}</b><small>${t('PF Index')} - ${person.employeeCode || '-'}</small></span>
        </div>`
      : nothing
  }
  ${facts(values, { missing: '-', isInPairs: true })}`

/** A KRA with a figure to read. */
export const figureRow = (title: unknown, detail: unknown, figure: unknown): TemplateResult => html`
  <div class="kra-row"><span>${title} ${detail ? html`<small>${detail}</small>` : nothing}</span><b>${figure}</b></div>`

interface FigureField {
  id: string
  value: string
  error?: string
  isWrong?: boolean
  onInput: (value: string) => void
}

const typing = numeric({ whole: 3, decimals: 0 })

/** A KRA with a whole number to enter. */
export const figureField = (
  title: string,
  detail: string | TemplateResult,
  { id, value, error, isWrong = !!error, onInput }: FigureField,
) => {
  const entered = entry({ value, typing, onInput })
  return html`<div class="kra-row">
    <label for=${id}>${title} ${detail ? html`<small>${detail}</small>` : nothing}</label>
    <input
      class="form-control ${isWrong ? 'is-invalid' : ''}"
      id=${id}
      inputmode="numeric"
      autocomplete="off"
      aria-invalid=${isWrong ? 'true' : nothing}
      aria-describedby=${error ? `${id}_error` : nothing}
      .value=${standing(value, typing)}
      @input=${entered.onInput}
    />
  </div>
  ${faultText(error, id)}`
}

/** A sum under the rows that make it. */
export const totalBox = (label: string, total: unknown, detail = ''): TemplateResult => html`
  <p class="box justify-content-between" role="status" aria-label=${label}>
    <span>${label} ${detail ? html`<small>${detail}</small>` : nothing}</span> <b>${total}</b>
  </p>`

const star = html`<span class="text-danger-emphasis">*</span>`

/** A question, and what was answered. */
export const answerBox = (question: string, answer: string, isMandatory = false): TemplateResult => html`
  <div>
    <p class="mb-1">${question} ${isMandatory ? star : nothing}</p>
    <p class="box py-2"><b class="text-break">${lines(answer || '-')}</b></p>
  </div>`

/** A question over the field for its answer: it is too long for the field's own label. */
export const questionBox = (
  question: string,
  answer: TemplateResult,
  isMandatory = false,
): TemplateResult => html`
  <div role="group" aria-label=${question}>
    <p class="mb-1"><b>${question}</b> ${isMandatory ? star : nothing}</p>
    ${answer}
  </div>`
