import { repeat } from 'lit/directives/repeat.js'
import { html, nothing, state, t, View } from '#frame/view'
import { bubble, conversation, scrollToEnd } from '#ui/conversation'
import { momentName } from '#ui/dayName'
import { icon } from '#ui/icon'
import { Fetched } from '#ui/states'
import { type Partner, shownName } from './message'
import { isBeingSent, sendChatMessage } from './send'
import { chatChanged, chatStore, messagesPageSize, type StoredMessage } from './store'

/** So far from the top, in pixels, the messages before are fetched. */
const ahead = 1500

/** The newest messages of a conversation, and those before them as one goes back. */
export default class ChatMessages extends View<Partner> {
  /** The number of the first message on show. */
  private first?: number
  private messages = new Fetched(this, () => this.read())
  /** The first and the last message that were drawn. */
  private drawn = { first: 0, last: 0 }
  /** From what is in sight to the end, in pixels. */
  private toEnd = 0
  /** What comes at the top is no news. */
  @state() private isGoingBack = false

  private async read() {
    const messages = await chatStore().messages(this.options.code, this.first)
    this.first ??= messages[0]?.id
    return messages
  }

  override init() {
    const { signal } = this
    const load = (code: string) => {
      if (code !== this.options.code) return
      this.isGoingBack = false
      this.messages.load()
    }
    chatChanged.listen(load, signal)
    addEventListener('scroll', this.goBack, { signal, passive: true })
    // The keyboard takes the place where the newest message stood.
    visualViewport?.addEventListener('resize', scrollToEnd, { signal })
  }

  private goBack = () => {
    if (scrollY > ahead || this.messages.isLoading || !this.first || this.first === 1) return
    this.first = Math.max(1, this.first - messagesPageSize)
    this.isGoingBack = true
    this.messages.load()
  }

  protected override willUpdate() {
    this.toEnd = document.documentElement.scrollHeight - scrollY
  }

  protected override updated() {
    const { value = [] } = this.messages
    const [oldest, newest] = [value[0], value.at(-1)]
    const { first, last } = this.drawn
    this.drawn = { first: oldest?.id ?? 0, last: newest?.id ?? 0 }
    // Who has gone back reads on while others write.
    const isAtEnd = !last || newest?.isOwn || this.toEnd < 2 * innerHeight
    if (this.drawn.last > last && isAtEnd) scrollToEnd()
    else if (this.drawn.first < first) scrollTo(0, document.documentElement.scrollHeight - this.toEnd)
    this.goBack()
  }

  private message = (message: StoredMessage) => {
    const { id, text, ts, isOwn, isUnsent } = message
    const hasFailed = isUnsent && !isBeingSent(message)
    return bubble({
      isOwn,
      author: isOwn ? t('You') : shownName(this.options),
      isBetweenTwo: true,
      isKnown: id >= this.drawn.first && id <= this.drawn.last,
      text,
      note: hasFailed ? '' : isUnsent ? t('Sending…') : momentName(ts),
      below: hasFailed
        ? html`<div class="d-flex align-items-center justify-content-between gap-3">
            <span class="small text-danger-emphasis"><i class="bi bi-exclamation-circle"></i> ${t('Not sent')}</span>
            <button class="btn btn-link btn-sm px-0" @click=${() => sendChatMessage(this.options, text, ts)}>${t('Retry')}</button>
          </div>`
        : nothing,
    })
  }

  override render() {
    return this.messages.show(
      messages =>
        conversation(
          t('Messages'),
          repeat(messages, ({ id }) => id, this.message),
          { isNews: !this.isGoingBack },
        ),
      {
        empty: { icon: icon('chat-dots'), title: t('Write the first message') },
        loading: () => html``,
      },
    )
  }
}
