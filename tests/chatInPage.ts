import { chatServer } from '#features/company/chat/line'
import { RequestError } from '#server/errors'
import { admitToChat } from '#suite/start'
import type { Suite } from '#suite/suite'

/** Leads the app's chat line into the demo company's rooms without a socket. */
export function chatInPage(suite: Suite, network: { isCut: boolean }) {
  const chat = {
    /** What the app has sent, oldest first. */
    sent: [] as [event: string, payload: unknown][],
    /** What the app sends gets lost, and is never acknowledged. */
    isDeaf: false,
    /** Hands the app a "message" event, whatever the rooms would say to it. */
    deliver(_payload: unknown) {},
    /** Ends the connection from the server's side. */
    drop() {},
  }
  chatServer.open = async (token, { onMessage, onEnd }) => {
    if (network.isCut) throw new RequestError('')
    const guest = admitToChat(suite, token, (event, told) => event === 'message' && onMessage(told))
    if (!guest) throw new RequestError('', 401)
    let isOpen = true
    const tell = (event: string, payload: unknown) => {
      chat.sent.push([event, payload])
      return chat.isDeaf || !isOpen ? undefined : guest.hear(event, payload)
    }
    const close = () => {
      if (!isOpen) return
      isOpen = false
      guest.leave()
      onEnd()
    }
    chat.deliver = onMessage
    chat.drop = close
    const ask = async (event: string, payload: unknown) =>
      tell(event, payload) ?? Promise.reject(new Error('No acknowledgement'))
    return { tell, ask, close }
  }
  return chat
}
