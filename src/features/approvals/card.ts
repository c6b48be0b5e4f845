import { formatDate, readDate } from '#base/dates'
import { today } from '#base/days'
import { inOneLine, lines } from '#base/lines'
import { html, nothing, type TemplateResult, t } from '#frame/view'
import { badge } from '#ui/badge'
import { facts } from '#ui/facts'
import { avatar, faceOf, nameAndCode } from '#ui/person'
import { noteSection } from './approvalSheet'
import type { CardControls } from './cardControls'
import type { Told } from './details'
import { keptUnder, moduleTabs } from './filters'
import { type ApprovalRecord, requestDay, requestText } from './record'
import { requestBadge } from './requestBadge'

/** "Tue 24 Mar", or "Thu 24 Mar 2027" where that isn't this year. */
export const shortDay = (date?: string) =>
  date &&
  formatDate(readDate(date), {
    weekday: 'short',
    day: 'numeric',
    month: 'short',
    year: date.slice(0, 4) === today().slice(0, 4) ? undefined : 'numeric',
  }).replace(',', '')

/** The same for each date in a server's text, such as "06/12/2026, 13/12/2026". */
export const shortDays = (told: string) =>
  told.replace(/\d+[-/]\w+[-/]\d+(T[\d:.]+)?/g, date => shortDay(requestDay(date)) ?? date)

/** The days of a request, labelled; a single one only once. */
export const dayFacts = (from?: string, to?: string) =>
  from === to ? { Date: shortDay(from) } : { From: shortDay(from), To: shortDay(to) }

export const nameOfModule = (code: string) => {
  const given = code.toLowerCase().replace(' ', '')
  const key = keptUnder[given] ?? given
  return moduleTabs.find(tab => tab.key.toLowerCase() === key)?.label ?? code
}

/** What the list knows of a request. */
export const requestSummary = ({ moduleCode, fromDate, toDate, remarks }: ApprovalRecord) => html`
  ${facts({ Type: t(nameOfModule(moduleCode)), ...dayFacts(fromDate, toDate) })}
  ${noteSection(t('Remark'), remarks)}`

/** Says by ear whose request it is, also where two have one name. */
export const requesterName = (record: ApprovalRecord) =>
  `${[record.name, record.employeeCode].filter(Boolean).join(' ')}, ${requestText(record)}`

/** One of several that are decided on together. */
export function toldRow(record: ApprovalRecord, told: Told) {
  const text = requestText(record)
  const news = Object.values(told).filter(value => value && !text.includes(value))
  return html`<li class="list-group-item px-0 py-1">
    <span><b>${record.name}</b><small>${text}</small><small>${lines(inOneLine(...news))}</small></span>
  </li>`
}

interface Card {
  controls: CardControls
  /** What ticks the card, or keeps the place of that free; absent where no card is ticked. */
  box?: TemplateResult
  isOpen: boolean
  /** It opens once what it tells is there: no button moves away under a finger. */
  isOpening: boolean
  /** What is decided on, where the card tells it all. */
  told?: Told
  /** Its decision is on the way: nothing can be done with it. */
  isSending: boolean
  onToggle: () => void
  onDetails: () => void
  onReject: () => void
  onApprove: () => void
}

/** A request: who asks for what, and, once it is opened, what can be done with it. */
export function approvalCard(record: ApprovalRecord, card: Card): TemplateResult {
  const { name, employeePhoto, moduleCode, approvalStatusString: status } = record
  const { controls, box, isOpen, isOpening, isSending, told } = card
  const { details, reject, approve } = controls
  const isViolation = record.isViolation && moduleCode === 'CLAIM'
  const isDecided = status !== 'Pending'
  const button = (label: string, onClick: () => void, kind = 'btn-light') =>
    html`<button class="btn ${kind} btn-sm flex-fill" ?disabled=${isSending} @click=${onClick}>${t(label)}</button>`
  return html`
    <article class="card" aria-label="${name}, ${requestText(record)}">
      <div class="item py-0">
        ${box ?? nothing}
        <button
          class="item flex-fill px-0 border-0 bg-transparent text-start"
          aria-expanded=${isOpen}
          @click=${card.onToggle}
        >
          ${avatar(name, faceOf(record.employeeCode, employeePhoto))}
          <span>
            ${nameAndCode(name, record.employeeCode)} <small>${requestText(record)}</small>${isViolation ? badge('danger', 'Violation') : nothing}
          </span>
          ${isDecided ? requestBadge(record) : nothing}
          ${
            isSending || isOpening
              ? nothing
              : isOpen
                ? html`<i class="bi bi-chevron-up"></i>`
                : html`<i class="bi bi-chevron-down"></i>`
          }
        </button>
        ${
          isSending || isOpening
            ? html`<span class="spinner-border spinner-border-sm" role="status"
                ><span class="visually-hidden">${t(isSending ? 'Sending…' : 'Loading')}</span></span
              >`
            : nothing
        }
      </div>
      ${
        isOpen && !isOpening
          ? html`<div class="card-body pt-1">
              ${facts({ Type: t(nameOfModule(moduleCode)), ...told })}
              ${record.remarks ? html`<p class="mt-3 mb-0">${record.remarks}</p>` : nothing}
              ${
                details || reject || approve
                  ? html`<div class="d-flex gap-2 mt-3">
                      ${details ? button(details, card.onDetails) : nothing}
                      ${reject ? button('Reject', card.onReject) : nothing}
                      ${approve ? button('Approve', card.onApprove, 'btn-primary') : nothing}
                    </div>`
                  : nothing
              }
            </div>`
          : nothing
      }
    </article>`
}
