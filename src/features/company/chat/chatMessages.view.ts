import { guard } from 'lit/directives/guard.js'
import { repeat } from 'lit/directives/repeat.js'
import { today } from '#base/days'
import { html, nothing, state, t, View } from '#frame/view'
import { bubble, bubbles, conversation, scrollToEnd } from '#ui/conversation'
import { momentName } from '#ui/dayName'
import { icon } from '#ui/icon'
import { Fetched } from '#ui/states'
import { type Partner, shownName } from './message'
import { isBeingSent, sendChatMessage } from './send'
import { chatChanged, chatStore, type StoredMessage } from './store'

/** So far from the top, in pixels, the messages before are fetched. */
const ahead = 1500

/** So many messages are drawn between two frames. */
const partSize = 12

const partOf = (id: number) => Math.ceil(id / partSize)

/** The newest messages of a conversation, and those before them as one goes back. */
export default class ChatMessages extends View<Partner> {
  /** The number of the first message on show. */
  private first?: number
  private messages = new Fetched(this, () => this.read())
  /** The first and the last message that were drawn. */
  private drawn = { first: 0, last: 0 }
  /** Those of them that were laid out: the browser remembers their heights. */
  private known = this.drawn
  private laidOut = new ResizeObserver(() => {
    this.known = this.drawn
  })
  /** From what is in sight to the end, in pixels. */
  private toEnd = 0
  /** Who reads further up stays there while the keyboard comes or the phone is turned. */
  private isAtEnd = true
  private isGoingBack = false
  /** What comes at the top is no news. */
  @state() private isNews = true

  private async read() {
    const messages = await chatStore().messages(this.options.code, this.first)
    this.first ??= messages[0]?.id
    return messages
  }

  override init() {
    const { signal } = this
    const load = (code: string) => {
      if (code !== this.options.code) return
      this.isNews = true
      this.messages.load()
    }
    chatChanged.listen(load, signal)
    const onScroll = () => {
      this.measure()
      this.goBack()
    }
    addEventListener('scroll', onScroll, { signal, passive: true })
    // The keyboard takes the place where the newest message stood.
    visualViewport?.addEventListener('resize', () => this.isAtEnd && scrollToEnd(), { signal })
  }

  private measure() {
    this.toEnd = document.documentElement.scrollHeight - scrollY
    this.isAtEnd = this.toEnd < innerHeight + 100
  }

  private goBack = async () => {
    const { first, messages } = this
    if (
      !this.isConnected ||
      this.isGoingBack ||
      messages.isLoading ||
      !first ||
      first === 1 ||
      scrollY > ahead
    )
      return
    this.isGoingBack = true
    this.first = (partOf(first - 1) - 1) * partSize + 1
    try {
      const before = await chatStore().messages(this.options.code, this.first, first - 1)
      messages.value = [...before, ...messages.value!]
      // Another one may have come meanwhile.
      this.isNews = messages.isLoading
      this.requestUpdate()
    } catch {
      messages.load()
    }
    this.isGoingBack = false
  }

  protected override willUpdate() {
    this.measure()
  }

  protected override updated() {
    const { value = [] } = this.messages
    const [oldest, newest] = [value[0], value.at(-1)]
    const { first, last } = this.drawn
    this.drawn = { first: oldest?.id ?? 0, last: newest?.id ?? 0 }
    // Who has gone back reads on while others write.
    const isNear = !last || newest?.isOwn || this.toEnd < 2 * innerHeight
    if (this.drawn.last > last && isNear) scrollToEnd()
    else if (this.drawn.first < first) scrollTo(0, document.documentElement.scrollHeight - this.toEnd)
    const log = this.querySelector('[role=log]')
    if (log) this.laidOut.observe(log)
    requestAnimationFrame(this.goBack)
  }

  private bubblesOf = (messages: StoredMessage[]) => {
    const isKnown = messages[0]!.id >= this.known.first && messages.at(-1)!.id <= this.known.last
    const states = messages.map(message => message.isUnsent && (isBeingSent(message) ? 'sending' : 'failed'))
    return guard([isKnown, today(), shownName(this.options), ...states], () =>
      bubbles(
        repeat(messages, ({ id }) => id, this.message),
        { isKnown },
      ),
    )
  }

  private message = (message: StoredMessage) => {
    const { text, ts, isOwn, isUnsent } = message
    const hasFailed = isUnsent && !isBeingSent(message)
    return bubble({
      isOwn,
      author: isOwn ? t('You') : shownName(this.options),
      isBetweenTwo: true,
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
      messages => {
        const parts = new Map<number, StoredMessage[]>()
        for (const message of messages) {
          const part = partOf(message.id)
          parts.set(part, [...(parts.get(part) ?? []), message])
        }
        return conversation(
          t('Messages'),
          repeat(
            parts,
            ([part]) => part,
            ([, part]) => this.bubblesOf(part),
          ),
          { isNews: this.isNews },
        )
      },
      {
        empty: { icon: icon('chat-dots'), title: t('Write the first message') },
        loading: () => html``,
      },
    )
  }
}
