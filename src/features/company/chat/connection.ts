import { resumed } from '#base/lookAgain'
import { after, sessionSignal } from '#base/scope'
import { user } from '#base/user'
import deployment from '#deployment'
import { checkCertificate } from '#server/pinning'
import { withToken } from '#server/servers'
import { type ChatLine, chatServer } from './line'
import { receiveChatMessage } from './receive'
import { getMyChatRoomName, isChatOffered } from './rooms'
import { chatStore } from './store'
import { unreadMessages } from './unread'

declare global {
  interface Settings {
    enableChat: boolean
  }
}

/** A connection that ends sooner counts as a failure. */
const steady = 5000

/** At once, then after 1, 2, 4… seconds, up to half a minute. */
const waitAfter = (failures: number) => (failures ? Math.min(500 * 2 ** failures, 30_000) : 0)

/** Keeps the user in their own room for as long as the login lasts. */
class Connection {
  readonly #login = sessionSignal()
  #line?: Promise<ChatLine | undefined>
  #failures = 0
  #stopWaiting?: () => void

  constructor() {
    const signal = this.#login
    resumed.listen(this.open, signal)
    addEventListener('online', this.open, { signal })
    signal.addEventListener('abort', async () => {
      unreadMessages.set({ count: 0 })
      ;(await this.#line)?.close()
    })
    chatStore().countUnread().catch(console.warn)
  }

  open = () => {
    this.#stopWaiting?.()
    this.#line ??= this.#join().catch(() => this.#tryLater())
    return this.#line
  }

  async #join() {
    const began = Date.now()
    const onEnd = () => {
      if (Date.now() - began > steady) this.#failures = 0
      this.#tryLater()
    }
    await checkCertificate(deployment.CHAT_SERVER)
    const line = await withToken(
      () => chatServer.open(user?.mServiceJWT ?? '', { onMessage: receiveChatMessage, onEnd }),
      true,
    )
    if (!this.#login.aborted) line.tell('create or join', getMyChatRoomName())
    return line
  }

  #tryLater(): undefined {
    this.#line = undefined
    this.#stopWaiting?.()
    this.#stopWaiting = after(waitAfter(this.#failures++), this.open, this.#login)
  }
}

const connections = new WeakMap<AbortSignal, Connection>()

/**
 * The line to the chat server, opened where there is none; nothing where it can't be had now, and none for a proxy: who is
 * in the employee's room takes their messages.
 */
export async function connectChatSocket() {
  if (!user || !isChatOffered()) return
  const login = sessionSignal()
  const connection = connections.get(login) ?? new Connection()
  connections.set(login, connection)
  return connection.open()
}
