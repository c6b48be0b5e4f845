/*
 * Lists the user's help desk requests page by page, narrowed by a status tab and a search text.
 * Both are state of the view, and the pager reads them afresh for each request, so a change must
 * be followed by a new load. The chosen tab is also kept in the session, which lets the list open
 * there again after a visit to a conversation.
 */
import { dotted } from '#base/lines'
import { sessionVars } from '#base/vars'
import { trackView } from '#device/analytics'
import { header } from '#frame/header'
import { showPopup } from '#frame/popups'
import { html, nothing, state, t, View } from '#frame/view'
import { dayName } from '#ui/dayName'
import { icon } from '#ui/icon'
import { Paged } from '#ui/paged'
import { tabs } from '#ui/tabs'
import { getHelpDeskTickets, type HelpTicket, helpDeskPageSize } from './helpDesk.server'
import { helpDeskBadge, helpStatuses, priorityBadge } from './parts'

declare global {
  interface SessionVars {
    /** The help desk's tab that was chosen last. */
    hdFilterState: string
  }
}

/**
 * Without a subject the request number becomes the heading, and `subject && requestId` keeps it
 * from being repeated below.
 */
function row(ticket: HelpTicket) {
  const { helpDeskId, requestId, subject, subcategoryName, postedDateTime } = ticket
  return html`<a class="list-group-item" href="#supportChat/${encodeURIComponent(helpDeskId)}">
    <span>
      <b>${subject || requestId}</b>
      <small>${dotted(subject && requestId, subcategoryName)}</small>
      <small>${dayName(postedDateTime)}</small>
    </span>
    <span class="d-flex flex-column align-items-end gap-1">${helpDeskBadge(ticket)} ${priorityBadge(ticket)}</span>
  </a>`
}

export default class HelpDesk extends View {
  @state() private statusCode = sessionVars.hdFilterState ?? 'All'
  @state() private searchText = ''
  /**
   * Pages count from 1 here. The size must equal the one that the server call sends.
   */
  private tickets = new Paged(
    this,
    index => getHelpDeskTickets({ statusCode: this.statusCode, searchText: this.searchText }, index),
    { size: helpDeskPageSize, first: 1 },
  )

  override init() {
    trackView('help_desk_tickets')
  }

  search(text: string) {
    this.searchText = text
    this.tickets.load()
  }

  /**
   * A new request would not show under `InProgress` or `Closed`, so those tabs give way to `All`.
   * A popup closed without a result changes nothing.
   */
  async addNewFromHeader() {
    if (await showPopup('supportRequest')) this.showTab(this.statusCode === 'Open' ? 'Open' : 'All')
  }

  /**
   * The status is set before `search`, whose load reads it. A tab thus starts with no search text
   * and a closed search box.
   */
  private showTab = (statusCode: string) => {
    this.statusCode = sessionVars.hdFilterState = statusCode
    header.set({ isSearching: false })
    this.search('')
  }

  override render() {
    const choices = [{ code: 'All', label: 'All' }, ...helpStatuses].map(({ code, label }) => ({
      value: code,
      label: t(label, 'state'),
    }))
    return html`<main class="app-main">
      ${tabs({ label: t('Status'), value: this.statusCode, choices, onChange: this.showTab })}
      ${this.searchText ? html`<p class="small mb-2">${t('Results for')} “${this.searchText}”</p>` : nothing}
      ${this.tickets.show(row, {
        empty: {
          icon: icon('life-preserver'),
          title: t('No requests'),
          text: this.searchText ? undefined : t('Your questions to the help desk appear here.'),
        },
      })}
    </main>`
  }
}
