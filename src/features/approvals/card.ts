import { formatDate, readDate } from '#base/dates'
import { unbroken } from '#base/days'
import { html, nothing, type TemplateResult, t } from '#frame/view'
import { badge } from '#ui/badge'
import { facts } from '#ui/facts'
import { avatar } from '#ui/person'
import { note } from './approvalSheet'
import type { CardControls } from './cardControls'
import { moduleTabs } from './filters'
import type { ApprovalRecord } from './record'
import { statusBadge } from './statusBadge'

/** "Tue 24 Mar" */
export const shortDay = (date?: string) =>
  date && formatDate(readDate(date), { weekday: 'short', day: 'numeric', month: 'short' }).replace(',', '')

/** The days of a request, labelled; a single one only once. */
export const dayFacts = (from?: string, to?: string) =>
  from === to ? { Date: shortDay(from) } : { From: shortDay(from), To: shortDay(to) }

export const nameOfModule = (code: string) => {
  const key = code.toLowerCase().replace(' ', '')
  return moduleTabs.find(tab => tab.key.toLowerCase() === key)?.label ?? code
}

/** What the list knows of a request. */
export const requestSummary = ({ moduleCode, fromDate, toDate, remarks }: ApprovalRecord) => html`
  ${facts({ Type: t(nameOfModule(moduleCode)), ...dayFacts(fromDate, toDate) })}
  ${note(t('Remark'), remarks)}`

interface Card {
  controls: CardControls
  /** The box that ticks the card; its label. */
  box?: TemplateResult
  isOpen: boolean
  /** Its decision is on the way: nothing can be done with it. */
  isSending: boolean
  onToggle: () => void
  onDetails: () => void
  onReject: () => void
  onApprove: () => void
}

const button = (label: string, onClick: () => void) =>
  html`<button class="btn btn-light btn-sm flex-fill" @click=${onClick}>${t(label)}</button>`

/** A request: who asks for what, and, once it is opened, what can be done with it. */
export function approvalCard(record: ApprovalRecord, card: Card): TemplateResult {
  const { name, employeePhoto, requestDescription, moduleCode, isViolation } = record
  const { controls, box, isOpen, isSending } = card
  const { details, reject, approve } = controls
  const violation = isViolation && moduleCode === 'CLAIM' ? badge('danger', 'Violation') : nothing
  const person = html`${avatar(name, employeePhoto)}<span><b>${name}</b><small>${unbroken(requestDescription)}</small>${violation}</span>`
  return html`
    <article class="card">
      <div class="item py-0">
        ${
          box
            ? html`<label class="item px-0 flex-fill">${box}${person}</label>`
            : html`<div class="item px-0 flex-fill">${person}</div>`
        }
        ${isSending ? html`<span role="status">${badge('secondary', 'Sending…')}</span>` : nothing}
        ${record.approvalStatusString === 'Pending' ? nothing : statusBadge(record)}
        <button
          class="btn btn-icon flex-shrink-0"
          data-word=${t(isOpen ? 'Close' : 'Open')}
          aria-label=${`${t(isOpen ? 'Close' : 'Open')}: ${name}, ${requestDescription}`}
          aria-expanded=${isOpen}
          @click=${card.onToggle}
        >
          ${isOpen ? html`<i class="bi bi-chevron-up"></i>` : html`<i class="bi bi-chevron-down"></i>`}
        </button>
      </div>
      ${
        isOpen
          ? html`<div class="card-body pt-1">
              ${facts({ Type: t(nameOfModule(moduleCode)), ...dayFacts(record.fromDate, record.toDate) })}
              ${record.remarks ? html`<p class="mt-3 mb-0">${record.remarks}</p>` : nothing}
              ${
                !isSending && (details || reject || approve)
                  ? html`<div class="d-flex gap-2 mt-3">
                      ${details ? button(details, card.onDetails) : nothing}
                      ${reject ? button('Reject', card.onReject) : nothing}
                      ${approve ? button('Approve', card.onApprove) : nothing}
                    </div>`
                  : nothing
              }
            </div>`
          : nothing
      }
    </article>`
}
