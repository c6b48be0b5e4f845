/*
 * Lists what the user has applied for, across modules, and lets them open a request or take back a
 * pending one. The base class holds the filter and the list and gets its records through `ask`;
 * this class supplies the question, the rows and the text for an empty list. A cancellation made
 * anywhere in the app renews the list for as long as the page's signal lasts.
 */
import { dotted } from '#base/lines'
import { trackView } from '#device/analytics'
import type { ApprovalListQuestion } from '#features/approvals/approvals.server'
import { canCancel, cancelled, cancelRequest } from '#features/approvals/cancel'
import { nameOfModule } from '#features/approvals/card'
import { type ApprovalRecord, otherConcerned, requestText } from '#features/approvals/record'
import { requestBadge } from '#features/approvals/requestBadge'
import { RequestList } from '#features/approvals/requestList'
import { html, nothing, type TemplateResult, t } from '#frame/view'
import { found } from '#ui/found'
import { icon } from '#ui/icon'
import { getTransactionHistory } from '../approvals.server'
import { canView, viewRequest } from './viewRequest'

/** As in the menu. */
const icons: Record<string, TemplateResult> = {
  lms: icon('sun'),
  tna: icon('calendar2-week'),
  geoconfig: icon('geo-alt'),
  claim: icon('receipt'),
  travel: icon('airplane'),
  transfer: icon('shuffle'),
  badge: icon('award'),
  ed: icon('person-circle'),
}

/** What the user has asked for, in every module. */
export default class Transaction extends RequestList {
  constructor() {
    // Status 10 is the filter's "All", so decided and cancelled requests stay in view.
    super({ pageSize: 8, usualStatus: '10', isByYear: true })
  }

  /** The way back finds the same requests. What was searched for has gone with its box. */
  @found protected get choice() {
    const { searchUserText, ...choice } = this.filter
    return choice
  }

  protected set choice(choice) {
    this.narrow(choice)
  }

  override init() {
    trackView('transaction_history', 'transaction')
    // The cancellation may wait for an approval of its own.
    cancelled.listen(() => this.renew(), this.signal)
  }

  protected ask(question: ApprovalListQuestion) {
    return getTransactionHistory(question)
  }

  override render() {
    // Without a chosen year the list runs on through earlier years, so the empty text then names
    // none.
    const { selectedYear } = this.filter
    return html`
      <main class="app-main">
        ${this.tabs()}
        ${this.list.show(record => this.row(record), {
          keyOf: ({ id }) => id,
          empty: this.emptyText({
            icon: html`<i class="bi bi-send"></i>`,
            title: t('No data found'),
            text: selectedYear
              ? t('What you apply for in {year} appears here.', { year: selectedYear })
              : t('What you apply for appears here.'),
          }),
        })}
      </main>`
  }

  private row(record: ApprovalRecord) {
    // The module's code arrives in mixed case, while the icons are keyed in lower case:
    // "GeoConfig" finds "geoconfig". A module without an icon gets the paper plane.
    const { requestDescription, moduleCode, approvalStatusString } = record
    // Built once, as the same content goes into a button or, for a request without details, into a
    // plain block.
    const content = html`
      <span class="icon">${icons[moduleCode.toLowerCase()] ?? html`<i class="bi bi-send"></i>`}</span>
      <span
        ><b>${requestText(record)}</b><small>${requestBadge(record)} ${dotted(t(nameOfModule(moduleCode)), otherConcerned(record))}</small></span
      >`
    // The cancel button stands beside the row's button, since HTML doesn't allow one inside
    // another. It is for pending requests alone; an approved one is cancelled from its details.
    // Its label includes the description, so that screen readers can tell the rows' buttons apart.
    return html`<div class="list-group-item py-0">
      ${
        canView(record)
          ? html`<button
              class="item flex-fill px-0 border-0 bg-transparent text-start"
              aria-haspopup="dialog"
              @click=${() => viewRequest(record)}
            >
              ${content}
            </button>`
          : html`<div class="item flex-fill px-0">${content}</div>`
      }
      ${
        approvalStatusString === 'Pending' && canCancel(record)
          ? html`<button
              class="btn btn-icon"
              data-word=${t('Cancel request')}
              aria-label=${`${t('Cancel request')}: ${requestDescription}`}
              @click=${() => cancelRequest(record)}
            >
              <i class="bi bi-x-lg"></i>
            </button>`
          : nothing
      }
    </div>`
  }
}
