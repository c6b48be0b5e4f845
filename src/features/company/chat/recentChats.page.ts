/*
 * Lists the user's stored conversations, newest first, each as a link to its chat. The rows come
 * from the local store, and the chat connection is opened only so that new messages arrive while
 * the list is up. Whatever changes the store tells chatChanged, which loads the list anew.
 */
import { dayOf, today } from '#base/days'
import { html, nothing, t, View } from '#frame/view'
import { clockText, dayName } from '#ui/dayName'
import { icon } from '#ui/icon'
import { avatar, faceOf } from '#ui/person'
import { emptyState, Fetched } from '#ui/states'
import { connectChatSocket } from './connection'
import { withoutSalutation } from './message'
import { findNames } from './names'
import { chatAddress, handOver } from './rooms'
import { isBeingSent } from './send'
import { chatChanged, chatStore, type RecentChat } from './store'

function card(chat: RecentChat) {
  const { code, name, time, unread, unsent } = chat
  // The store's `unsent` is the last message while it lacks an acknowledgement, which is also true
  // during sending; only one that is no longer under way has failed.
  const failed = unsent && !isBeingSent(unsent) ? unsent : undefined
  // An unsent message leaves the conversation's row as it was unless it began the conversation, so
  // its text has to come from the message itself.
  const { text, isOwn } = failed ?? chat
  const shownCode = code.toUpperCase()
  const bareName = withoutSalutation(name)
  // What withoutSalutation cut off the front: "Dr. Ada Low" has 11 characters and "Ada Low" 7, so
  // the first 4, trimmed, give "Dr.".
  const salutation = name.slice(0, name.length - bareName.length).trim()
  return html`<a class="list-group-item" href="#${chatAddress(chat)}" @click=${() => handOver(chat)}>
    ${avatar(bareName || shownCode, faceOf(code))}
    <span>
      <b class="text-truncate" dir="auto"
        >${salutation && html`<bdi>${salutation}</bdi> `}${bareName ? `${bareName} (${shownCode})` : shownCode}</b
      >
      <small class="text-truncate" dir="auto">${isOwn ? html`<bdi>${t('me: ').trim()}</bdi> ` : nothing}${text}</small>
    </span>
    <span class="d-flex flex-column align-items-end gap-1">
      ${
        failed
          ? html`<small class="text-nowrap text-danger-emphasis">${t('Not sent')}</small>`
          : html`<small class="text-nowrap">${dayOf(time) === today() ? clockText(time) : dayName(time)}</small>`
      }
      ${unread ? html`<span class="count">${unread}<span class="visually-hidden"> ${t('unread')}</span></span>` : nothing}
    </span>
  </a>`
}

export default class RecentChats extends View {
  private chats = new Fetched(this, () => chatStore().recent(), {
    // A name that is found gets stored, which tells chatChanged and loads the list again. This
    // comes to rest because named chats are skipped and an unknown code changes nothing.
    onAnswer: chats => findNames(chats).catch(console.warn),
  })

  override init() {
    chatChanged.listen(this.chats.load, this.signal)
    connectChatSocket()
  }

  private content() {
    if (!this.chats.error)
      return this.chats.show(chats =>
        chats.length
          ? html`<div class="list-group">${chats.map(card)}</div>`
          : emptyState({ icon: icon('chat-dots'), title: t('No Chat Yet.'), text: t('Start a new chat.') }),
      )
    return html`<section class="card state" role="alert">
      <p>${t('Something went wrong, please try again to fetch your recent chats.')}</p>
      <button class="btn btn-light" @click=${this.chats.load}>${t('Tap to Retry')}</button>
    </section>`
  }

  override render() {
    return html`
      <main class="app-main">${this.content()}</main>
      <div class="app-actions">
        <a class="btn btn-primary w-100" href="#chatContactList"><i class="bi bi-pencil-square"></i>${t('Start Chat')}</a>
      </div>`
  }
}
