/*
 * Shows the conversation with one colleague, with a field to write in below it. The code comes
 * from the address; the name comes from what the page before handed over, else from the stored
 * chats, and finally from the directory. Each name found goes through call, which updates the
 * title. Typing keeps the text as a draft for this colleague, and Enter or the button passes it to
 * send.
 */
import './chatText.css'
import { live } from 'lit/directives/live.js'
import { sessionVars } from '#base/vars'
import { trackView } from '#device/analytics'
import { dismiss } from '#device/notifications'
import { header } from '#frame/header'
import { view } from '#frame/slot'
import { stays } from '#frame/unsent'
import { html, state, t, View } from '#frame/view'
import { submitting } from '#ui/form'
import { type Partner, shownName } from './message'
import { directoryName } from './names'
import { followPresence } from './presence'
import { colleaguesRoom, handOver } from './rooms'
import { sendChatMessage, sendTypingStatus } from './send'
import { chatStore } from './store'

export default class ChatLayout extends View<Partner> {
  @state() private text = ''
  private presence?: { isOnline: boolean }
  @state() private partner: Partner = { code: '', name: '' }

  constructor() {
    super()
    // An unfinished message waits for the user's return: nobody is asked for a few letters.
    stays<string>(this, 'text', {
      as: () => `chat ${this.partner.code}`,
      isEntered: true,
      isKept: () => true,
      get: () => this.text || undefined,
      set: text => {
        this.text = text
      },
    })
  }

  override connectedCallback() {
    // The address may call them anything.
    const code = this.options.code.toLowerCase()
    // What was handed over may belong to a chat opened earlier, so its name counts only if the
    // codes agree.
    const handed = sessionVars.receiverEmployeeDetails
    this.partner = { code, name: handed?.code === code ? handed.name : '' }
    // Comes last, since the draft's key and init both read the partner's code.
    super.connectedCallback()
  }

  private call(name: string) {
    // The name lookups may end after the page was left, and must not change another page's title
    // then.
    if (this.signal.aborted) return
    if (name && name !== this.partner.name) this.partner = { ...this.partner, name }
    handOver(this.partner)
    header.set({ title: shownName(this.partner) })
  }

  /**
   * The directory is asked even if a name is known, as that one may be outdated.
   */
  private async findName() {
    const { code, name } = this.partner
    if (!name)
      this.call(
        await chatStore()
          .nameOf(code)
          .catch(() => ''),
      )
    this.call(await directoryName(code))
  }

  override init() {
    const { code, name } = this.partner
    this.call(name)
    this.findName().catch(console.warn)
    this.presence = followPresence(code, this.signal)
    chatStore().markRead(code).catch(console.warn)
    dismiss(colleaguesRoom(code)).catch(console.warn)
    trackView('chatModule')
  }

  private type(event: Event) {
    this.text = (event.target as HTMLTextAreaElement).value
    if (this.text) sendTypingStatus(this.partner, !!this.presence?.isOnline)
  }

  /** Enter sends, and empties a line of blanks; the button leaves that. With Shift it begins a new line. */
  private onKey = (event: KeyboardEvent) => {
    // While an input method is composing, Enter confirms the characters and must not send.
    if (event.key !== 'Enter' || event.shiftKey || event.isComposing) return
    event.preventDefault()
    if (this.text.trim()) this.send()
    else this.text = ''
  }

  private send = () => {
    const text = this.text.trim()
    // Tapping the button takes the focus from the field; giving it back lets the user write on.
    this.querySelector('textarea')!.focus()
    if (!text) return
    this.text = ''
    sendChatMessage(this.partner, text)
  }

  override render() {
    return html`
      <main class="app-main d-flex flex-column justify-content-end">${view('chatMessages', this.partner)}</main>
      <form class="app-actions d-flex align-items-center gap-2" @submit=${submitting(this.send)}>
        <textarea
          class="form-control chat-text"
          rows="1"
          autocomplete="off"
          enterkeyhint="send"
          placeholder=${t('Type a message')}
          aria-label=${t('Type a message')}
          .value=${live(this.text)}
          @input=${this.type}
          @keydown=${this.onKey}
        ></textarea>
        <button class="btn btn-primary btn-icon" aria-label=${t('Send')}><i class="bi bi-send"></i></button>
      </form>`
  }
}
