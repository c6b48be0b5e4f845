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

const statusLine = ({ isOnline, isTyping }: Presence) =>
  isTyping ? t(typingMessage) : isOnline ? t(onlineMessage) : ''

/** Shows under the title whether a person is online or typing, until `signal` ends. */
export function followPresence(code: string, signal: AbortSignal): Readonly<Presence> {
  const presence = { isOnline: false, isTyping: false }
  const show = (change: Partial<Presence>) => {
    if (!signal.aborted) header.set({ status: statusLine(Object.assign(presence, change)) })
  }
  const poll = async () => show({ isOnline: await checkOnlineStatus(code) })
  poll()
  every(10_000, poll, signal)

  let stopWaiting: (() => void) | undefined
  heardFrom.listen((sender, isTyping) => {
    if (sender !== code) return
    show({ isOnline: true, isTyping })
    stopWaiting?.()
    if (isTyping) stopWaiting = after(8000, () => show({ isTyping: false }), signal)
  }, signal)
  return presence
}
