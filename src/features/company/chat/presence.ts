/*
 * Keeps a header status line and a shared state object up to date for one person. Two sources feed
 * it: a poll every ten seconds sets only isOnline, while heardFrom reports set both flags.
 */
import { dotted } from '#base/lines'
import { after, every } from '#base/scope'
import { textMessages } from '#base/texts'
import { t } from '#base/translate'
import { header } from '#frame/header'
import { heardFrom } from './receive'
import { checkOnlineStatus } from './send'

interface Presence {
  isOnline: boolean
  isTyping: boolean
}

const { onlineMessage, typingMessage } = textMessages.messages

const statusOf = ({ isOnline, isTyping }: Presence) =>
  isTyping ? t(typingMessage) : isOnline && t(onlineMessage)

/** Shows under the title a person's code, and whether they are online or typing, until `signal` ends. */
export function followPresence(code: string, signal: AbortSignal): Readonly<Presence> {
  const presence = { isOnline: false, isTyping: false }
  const show = (change: Partial<Presence>) => {
    if (!signal.aborted)
      header.set({ status: dotted(code.toUpperCase(), statusOf(Object.assign(presence, change))) })
  }
  show({})
  const poll = async () => show({ isOnline: await checkOnlineStatus(code) })
  poll()
  every(10_000, poll, signal)

  let stopWaiting: (() => void) | undefined
  // Senders come in lower case, so `code` must too.
  heardFrom.listen((sender, isTyping) => {
    if (sender !== code) return
    show({ isOnline: true, isTyping })
    stopWaiting?.()
    // Typing signals go out more than seven seconds apart, so eight seconds bridge the gap; each
    // new signal or message cancels the old timer.
    if (isTyping) stopWaiting = after(8000, () => show({ isTyping: false }), signal)
  }, signal)
  return presence
}
