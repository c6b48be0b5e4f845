import { live } from 'lit/directives/live.js'
import { joinNames } from '#base/lines'
import { sessionVars } from '#base/vars'
import { trackView } from '#device/analytics'
import { dismiss } from '#device/notifications'
import { getEmployeeDirectory } from '#features/company/directory/directory.server'
import { header } from '#frame/header'
import { html, nothing, t, View } from '#frame/view'
import { bubble, conversation, scrollToEnd } from '#ui/conversation'
import { momentName } from '#ui/dayName'
import { Form, submitting } from '#ui/form'
import { icon } from '#ui/icon'
import { Fetched } from '#ui/states'
import { type Partner, withoutSalutation } from './message'
import { followPresence } from './presence'
import { colleaguesRoom } from './rooms'
import { isUnderWay, sendChatMessage, sendTypingStatus } from './send'
import { chatChanged, chatStore, type Message } from './store'

declare global {
  interface Pages {
    chatLayout: ChatLayout
  }
}

export default class ChatLayout extends View<Partner> {
  /** An unfinished message waits for the user's return. */
  private form = new Form(this, { text: '' }, undefined, { keepAs: () => `chat ${this.partner.code}` })
  private messages = new Fetched(this, () => chatStore().messages(this.partner.code))
  private presence?: { isOnline: boolean }
  private shownCount = 0
  /** What the directory calls the partner, where the address doesn't say it. */
  private foundName = ''

  private get partner(): Partner {
    return { code: this.options.code.toLowerCase(), name: this.options.name || this.foundName }
  }

  private get partnerName() {
    return withoutSalutation(this.partner.name) || this.partner.code.toUpperCase()
  }

  private showPartner() {
    sessionVars.receiverEmployeeDetails = this.partner
    header.set({ title: this.partnerName })
  }

  private async findName() {
    const { code } = this.partner
    const { data } = await getEmployeeDirectory({ searchTerm: code, pageIndex: 1, pageSize: 10 })
    const partner = data.find(found => found.code.toLowerCase() === code)
    if (!partner || this.signal.aborted) return
    this.foundName = joinNames(partner.salutation, partner.name)
    this.showPartner()
    this.requestUpdate()
  }

  override init() {
    const { partner, signal } = this
    this.showPartner()
    if (!partner.name) this.findName().catch(console.warn)
    this.presence = followPresence(partner.code, signal)
    chatChanged.listen(code => code === partner.code && this.messages.load(), signal)
    chatStore().markRead(partner.code).catch(console.warn)
    dismiss(colleaguesRoom(partner.code)).catch(console.warn)
    // The keyboard takes the place where the newest message stood.
    visualViewport?.addEventListener('resize', scrollToEnd, { signal })
    trackView('chatModule')
  }

  protected override updated() {
    const count = this.messages.value?.length ?? 0
    if (count > this.shownCount) scrollToEnd()
    this.shownCount = count
  }

  private type(event: Event) {
    const text = (event.target as HTMLInputElement).value
    this.form.set({ text })
    if (text) sendTypingStatus(this.partner, !!this.presence?.isOnline)
  }

  /** Enter empties a line of blanks; the button leaves it. */
  private onKey = ({ key }: KeyboardEvent) => {
    if (key === 'Enter' && !this.form.values.text.trim()) this.form.reset()
  }

  private send = () => {
    const text = this.form.values.text.trim()
    this.querySelector('input')!.focus()
    if (!text) return
    this.form.reset()
    sendChatMessage(this.partner, text)
  }

  private message = (message: Message) => {
    const { text, ts, isOwn, isUnsent } = message
    const hasFailed = isUnsent && !isUnderWay(message)
    return bubble({
      isOwn,
      author: isOwn ? t('You') : this.partnerName,
      isBetweenTwo: true,
      text,
      note: hasFailed ? '' : isUnsent ? t('Sending…') : momentName(ts),
      below: hasFailed
        ? html`<div class="d-flex align-items-center justify-content-between gap-3">
            <span class="small text-danger-emphasis"><i class="bi bi-exclamation-circle"></i> ${t('Not sent')}</span>
            <button class="btn btn-link btn-sm px-0" @click=${() => sendChatMessage(this.partner, text, ts)}>${t('Retry')}</button>
          </div>`
        : nothing,
    })
  }

  override render() {
    return html`
      <main class="app-main d-flex flex-column justify-content-end">
        ${this.messages.show(messages => conversation(t('Messages'), messages.map(this.message)), {
          empty: { icon: icon('chat-dots'), title: t('Write the first message') },
          loading: () => html``,
        })}
      </main>
      <form class="app-actions d-flex align-items-center gap-2" @submit=${submitting(this.send)}>
        <input
          class="form-control"
          autocomplete="off"
          enterkeyhint="send"
          placeholder=${t('Type a message')}
          aria-label=${t('Type a message')}
          .value=${live(this.form.values.text)}
          @input=${this.type}
          @keydown=${this.onKey}
        />
        <button class="btn btn-primary btn-icon" aria-label=${t('Send')}><i class="bi bi-send"></i></button>
      </form>`
  }
}
