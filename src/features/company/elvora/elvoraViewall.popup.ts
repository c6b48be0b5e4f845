/*
 * Shows one ticket with its details, approvers and comments, and takes new comments. The parts
 * load separately from the same options, so each appears or fails by itself, and the comment box
 * can have them loaded anew. The status master decides whether the ticket is closed, which brings
 * up a notice and removes the buttons. Choosing Update or Re-assign closes this view with the name
 * of the next popup and the ticket for it.
 */
import { isOwnCode } from '#base/identity'
import { html, nothing, t, View } from '#frame/view'
import { approverRows } from '#ui/approverRows'
import { bubble, bubbles, conversation } from '#ui/conversation'
import { momentName } from '#ui/dayName'
import { facts } from '#ui/facts'
import { section } from '#ui/section'
import { sheet } from '#ui/sheet'
import { Fetched, failedLine } from '#ui/states'
import { commentBox } from './commentBox'
import {
  commentsection,
  type ElvoraComment,
  type ElvoraTicket,
  heldeskapprover,
  type Opened,
  transactionDetails,
} from './elvora.server'
import { getstatusmaster } from './masters.server'
import { documentList, ticketBadge } from './parts'
import { isDesk, ticketStatusOf } from './rules'

/** What the user wants to do with the ticket next. */
interface Next {
  popup: 'elvoraEdit' | 'elvoraReassign'
  ticket: ElvoraTicket
}

/**
 * The assignment brings its own names and values as ready pairs, so its rows are spread in between
 * the fixed ones. A ticket without a subject is headed by its request id.
 */
const details = (ticket: ElvoraTicket) => html`
  <div class="form">
    <h2>${ticket.subject || ticket.requestId}</h2>
    ${facts(
      [
        ['Status', ticket.statusname && ticketBadge(ticket)],
        ['Priority', ticket.priorityDesc],
        ['Category', ticket.categoryName],
        ['Sub-category', ticket.subCategoryName],
        ...ticket.assignment,
        ['Employee', ticket.employeeName],
        ['Mobile', ticket.mobileNo],
        ['Raised by', ticket.raisedBy],
        ['Raised', momentName(ticket.createdOn)],
        ['E-mail', ticket.email],
        ['Root cause', ticket.rcaName],
        ['Details', ticket.detailedComplaint],
      ],
      { isInPairs: true },
    )}
    ${documentList(ticket.documents)}
  </div>`

/**
 * Whether a comment is the user's own is told by the employee code, as names need not be unique.
 */
const commentBubble = ({ employeeCode, employeeName, comment, createdOn, documents }: ElvoraComment) =>
  bubble({
    isOwn: isOwnCode(employeeCode),
    author: employeeName,
    text: comment,
    note: momentName(createdOn),
    below: documentList(documents),
  })

/** One ticket with its approvers and comments. */
export default class ElvoraViewall extends View<Opened, Next> {
  private ticket = new Fetched(this, () => transactionDetails(this.options))
  private approvers = new Fetched(this, () => heldeskapprover(this.options))
  private comments = new Fetched(this, () => commentsection(this.options), { isAddedTo: true })
  private statuses = new Fetched(this, () => getstatusmaster(this.options.usertype))
  private commentBox = commentBox(
    this,
    () => this.options,
    () => {
      // The statuses are left out, since they depend on the user type alone.
      for (const part of [this.ticket, this.approvers, this.comments]) part.load()
    },
  )

  private get isClosed() {
    const ticket = this.ticket.value
    // A ticket not yet loaded, or a status that isn't found, counts as not closed.
    return !!ticket && !!ticketStatusOf(ticket, this.statuses.value)?.isfinalclose
  }

  private actions() {
    const ticket = this.ticket.value
    // Waiting for the statuses keeps the buttons from appearing on a closed ticket and vanishing a
    // moment later. User types that `isDesk` turns down get none at all.
    if (!ticket || !isDesk(this.options.usertype) || this.statuses.isLoading || this.isClosed) return
    const go = (popup: Next['popup']) => async () => {
      // The comment box has its say first: unless its offer resolves to something true, the view
      // stays open. The ticket passed on is the one that was loaded when the buttons were drawn.
      if (await this.commentBox.offer()) this.close({ popup, ticket })
    }
    return html`<div class="d-flex gap-2">
      <button class="btn btn-light flex-fill" @click=${go('elvoraReassign')}>${t('Re-assign')}</button>
      <button class="btn btn-primary flex-fill" @click=${go('elvoraEdit')}>${t('Update')}</button>
    </div>`
  }

  override render() {
    // An empty list is an answer too, and gets its own sentence in place of an empty conversation.
    const comments = this.comments.show(found =>
      found.length
        ? conversation(t('Comments'), bubbles(found.map(commentBubble)))
        : html`<p class="small">${t('No Comments to display')}</p>`,
    )
    // Until the ticket is there the number is empty, and trimming removes the space left after the
    // word.
    return sheet(this, {
      title: `${t('Ticket')} ${this.ticket.value?.requestId ?? ''}`.trim(),
      body: html`
        ${this.ticket.show(details, { empty: { title: t('This ticket was not found.') } })}
        ${approverRows(this.approvers.value ?? [])}
        ${this.approvers.error ? html`<div class="mt-3">${failedLine(this.approvers, t('The approvers did not load'))}</div>` : nothing}
        ${section({ title: t('Comments') }, comments)}
        ${
          this.isClosed
            ? html`<p class="box mt-3">
                ${t("This ticket is closed. A comment doesn't open it again: if something is still open, please raise a new one.")}
              </p>`
            : nothing
        }
        ${this.commentBox.show()}`,
      foot: this.actions(),
    })
  }
}
