/*
 * Lists help desk tickets and leads from there to the filter, a new ticket and a ticket's details.
 * User type and filter decide everything: without a filter the whole list is shown, with one the
 * search result, and the tickets getter picks between them. Changing the user type drops the
 * filter. Popups hand back their result, and the page then sets the filter or loads the list
 * again.
 */
import { dotted } from '#base/lines'
import { sessionVars } from '#base/vars'
import { showPopup } from '#frame/popups'
import { html, nothing, state, t, View } from '#frame/view'
import type { Id } from '#server/read'
import { select } from '#ui/choices'
import { dayName } from '#ui/dayName'
import { FollowingList } from '#ui/followingList'
import { icon } from '#ui/icon'
import { Fetched, failedLine } from '#ui/states'
import { staying } from '#ui/staying'
import {
  type ElvoraSearch,
  type ListedTicket,
  listSize,
  searchSize,
  searchTransaction,
  transactionList,
} from './elvora.server'
import { getHelpdeskType } from './masters.server'
import { ticketBadge } from './parts'
import { isDesk, isFiltered, noTicketFilter, searchOf } from './rules'

/** The help desk's tickets: the user's own, or those of the desk where the user works. */
export default class Elvora extends View {
  readonly headerTitle = t(sessionVars.Helpdeskname ?? '')
  /** Without one the user sees their own tickets. */
  @staying @state() private usertype = ''
  @state() private filter = noTicketFilter
  private usertypes = new Fetched(this, getHelpdeskType)
  /**
   * The followed value is false while a filter is set; otherwise it carries the user type, so
   * choosing another one changes what the list follows.
   */
  private all = new FollowingList(
    this,
    () => !isFiltered(this.filter) && { usertype: this.usertype },
    ({ usertype }, index) => transactionList(usertype, index),
    { size: listSize, first: 1 },
  )
  /**
   * What is followed here is the filter alone, without the user type. That is enough because
   * chooseUsertype clears the filter with each change; if it stopped doing so, results of the
   * former user type could stay.
   */
  private found = new FollowingList(
    this,
    () => isFiltered(this.filter) && searchOf(this.filter),
    (search: ElvoraSearch, index) => searchTransaction(search, this.usertype, index),
    { size: searchSize, first: 1 },
  )

  private get tickets() {
    return isFiltered(this.filter) ? this.found : this.all
  }

  async openFilter() {
    const chosen = await showPopup('elvoraApplyfilter', { usertype: this.usertype, filter: this.filter })
    // A popup that gives nothing back leaves the filter as it was.
    this.filter = chosen ?? this.filter
  }

  async addNewFromHeader() {
    const { usertype } = this
    // The label is found only if the user has the HR desk type but is looking through another one.
    // The popup for a new ticket can then name the type to switch to.
    const desk = this.usertypes.value?.find(({ value }) => value === 'hrDesk' && value !== usertype)?.label
    if (!(await showPopup('elvoraCreatetick', { usertype, desk }))) return
    // Dropping the filter brings the whole list back. Without a filter nothing would change for
    // the list to follow, so it has to be loaded by hand.
    if (isFiltered(this.filter)) this.clearFilter()
    else this.all.load()
  }

  private clearFilter = () => {
    this.filter = noTicketFilter
  }

  private chooseUsertype = (usertype: string) => {
    this.usertype = usertype
    this.clearFilter()
  }

  /** The details give way to the update or the re-assignment, and come back after it. */
  private async openTicket(helpid: Id) {
    // Both are read once, so all popups of this round keep the user type under which the ticket
    // was opened.
    const { usertype, signal } = this
    // Each turn shows the details first. The loop ends when they close without naming a next
    // popup.
    for (;;) {
      const next = await showPopup('elvoraViewall', { helpid, usertype }, signal)
      if (!next) return
      // The list is loaded again only when the second popup reports a result; a cancelled one just
      // leads back to the details.
      if (await showPopup(next.popup, { ticket: next.ticket, usertype }, signal)) this.tickets.load()
    }
  }

  private row = (ticket: ListedTicket) => {
    // Without a subject the request id moves up into the bold line, and subject && requestId keeps
    // it from appearing twice.
    const { helpDeskId, requestId, subject, employeeName, categoryName, priorityDesc, createdOn } = ticket
    return html`<button class="list-group-item list-group-item-action" @click=${() => this.openTicket(helpDeskId)}>
      <span>
        <b>${subject || requestId}</b>
        <small>${dotted(subject && requestId, categoryName, priorityDesc)}</small>
        <small>${dotted(isDesk(this.usertype) && employeeName, dayName(createdOn))}</small>
      </span>
      ${ticketBadge(ticket)}
    </button>`
  }

  /** Nobody guesses that the tickets to work on are there. */
  private deskNote() {
    // Until the user types have loaded there are no desks, and so no note.
    const desks = this.usertypes.value?.filter(({ value }) => isDesk(String(value))) ?? []
    if (isDesk(this.usertype) || !desks.length) return
    return t('For the tickets of others choose {names}.', {
      names: desks.map(({ label }) => label).join(', '),
    })
  }

  override render() {
    const isNarrowed = isFiltered(this.filter)
    return html`<main class="app-main stack">
      ${select({
        id: 'usertype',
        label: t('User type'),
        empty: t('My tickets'),
        value: this.usertype,
        choices: this.usertypes.value ?? [],
        note: this.deskNote(),
        onChange: this.chooseUsertype,
      })}
      ${failedLine(this.usertypes, t('The user types did not load'))}
      ${
        isNarrowed
          ? html`<p class="box justify-content-between">
              ${t('This list is filtered.')}
              <button class="btn btn-link" @click=${this.clearFilter}>${t('Show all')}</button>
            </p>`
          : nothing
      }
      ${this.tickets.show(this.row, {
        empty: {
          icon: icon('ticket-perforated'),
          title: t('No tickets'),
          text: t(isNarrowed ? 'No ticket matches this filter.' : 'The tickets that are raised appear here.'),
        },
      })}
    </main>`
  }
}
