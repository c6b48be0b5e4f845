import { isOwnCode } from '#base/identity'
import { joinNames } from '#base/lines'
import { navigate } from '#frame/pages'
import { toastAlert } from '#frame/toast'
import { html, nothing, t, View } from '#frame/view'
import { aborted } from '#server/errors'
import { withReason } from '#server/reason'
import { select } from '#ui/choices'
import { bubble, bubbles, conversation, scrollToEnd } from '#ui/conversation'
import { momentName } from '#ui/dayName'
import { facts } from '#ui/facts'
import { field } from '#ui/field'
import { Form, submitting } from '#ui/form'
import { Fetched } from '#ui/states'
import { attachmentLink } from '#ui/storedAttachment'
import {
  fileQuestion,
  getCallOwner,
  type HelpMessage,
  type HelpTicket,
  openConversation,
  replyToHelpDesk,
} from './helpDesk.server'
import { helpDeskBadge, priorityBadge, priorityChoices, requestPicture, requestPriority } from './parts'

const authorOf = ({ salutation, firstName, middleName, lastName }: HelpMessage) =>
  joinNames(salutation, firstName, middleName, lastName)

function summary(ticket: HelpTicket, messages: HelpMessage[]) {
  const last = messages.at(-1)
  return html`<section class="card card-body flex-grow-0 gap-3 mb-3">
    <h2>${ticket.subject || ticket.requestId}</h2>
    ${facts(
      {
        'Ticket number': ticket.requestId,
        Raised: momentName(messages[0]?.postedDateTime),
        Status: helpDeskBadge(ticket),
        Priority: priorityBadge(ticket),
        'Last updated by': last && authorOf(last),
        'Last updated': momentName(last?.createdOn),
      },
      { isInPairs: true },
    )}
  </section>`
}

const messageBubble = (message: HelpMessage) =>
  bubble({
    isOwn: isOwnCode(message.employeeCode),
    author: authorOf(message),
    text: message.message,
    note: momentName(message.createdOn),
    below: message.relatedDocName
      ? attachmentLink(message.relatedDocName, fileQuestion(message.helpDeskId))
      : nothing,
  })

export default class SupportChat extends View<{ ticketId: string }> {
  private thread = new Fetched(this, () => this.readThread(), { isAddedTo: true })
  private picture = requestPicture(this, { keepsCopy: true })
  /** Without a choice of the user's, the ticket's priority stays. */
  private form = new Form(this, { message: '', priorityId: '' }, ({ message }) => ({
    message: !message.trim() && 'Please enter your reply.',
  }))
  private shownCount = 0

  private async readThread() {
    const { answer, reason } = withReason(() => openConversation(this.options.ticketId))
    const { ticket, messages } = await answer
    if (ticket) return { ticket, messages }
    // What is on show stays, with the reply that may be written below.
    if (this.signal.aborted || this.shownCount) throw aborted()
    toastAlert(reason() || t('This request was not found.'))
    navigate('help_desk', { replace: true })
  }

  protected override updated() {
    const count = this.thread.value?.messages.length ?? 0
    if (count > this.shownCount) scrollToEnd()
    this.shownCount = count
  }

  private priorityFor(ticket: HelpTicket) {
    return this.form.values.priorityId || requestPriority(ticket.priorityId).value
  }

  private sendChatQuery = async () => {
    const ticket = this.thread.value?.ticket
    if (!ticket) return
    await this.form.send(async ({ message }) =>
      replyToHelpDesk({
        helpDeskId: ticket.helpDeskId,
        message: message.trim(),
        priorityId: this.priorityFor(ticket),
        relatedDocName: this.picture.data[0] ?? '',
        CallOwnerComboID: await getCallOwner(ticket.subcategoryId),
      }),
    )
    this.form.reset()
    this.picture.clear()
    // The next reply needn't wait for it.
    this.thread.load()
  }

  private replyForm(ticket: HelpTicket) {
    return html`<form class="card card-body form mt-3" novalidate @submit=${submitting(this.sendChatQuery)}>
      ${field({ label: t('Your reply'), type: 'textarea', ...this.form.bind('message') })}
      ${select({
        label: t('Priority'),
        choices: priorityChoices(),
        ...this.form.bind('priorityId', { shown: this.priorityFor(ticket) }),
      })}
      ${this.picture.show()}
      <button class="btn btn-primary"><i class="bi bi-send"></i>${t('Send reply')}</button>
    </form>`
  }

  override render() {
    return html`<main class="app-main">
      ${this.thread.show(
        ({ ticket, messages }) => html`
          ${summary(ticket, messages)}
          ${conversation(t('Messages'), bubbles(messages.map(messageBubble)))}
          ${this.replyForm(ticket)}`,
      )}
    </main>`
  }
}
