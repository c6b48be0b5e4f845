import deployment from '#deployment'
import { RequestError } from '#server/errors'

/** One connection to the chat server. It is never taken up again, so nothing waits in it to go out later. */
export interface ChatLine {
  tell(event: string, payload: unknown): void
  /** Gives the server's acknowledgement; fails where none comes in time. */
  ask(event: string, payload: unknown): Promise<unknown>
  close(): void
}

interface Listeners {
  onMessage(payload: unknown): void
  /** The connection has ended, also where the app closed it. */
  onEnd(): void
}

const patience = 10_000

async function openSocket(token: string, { onMessage, onEnd }: Listeners): Promise<ChatLine> {
  const { io } = await import('socket.io-client')
  const { origin, pathname } = new URL(deployment.CHAT_SERVER, location.href)
  const socket = io(origin, {
    ...(pathname !== '/' && { path: pathname }),
    auth: { token },
    transports: ['websocket', 'polling'],
    tryAllTransports: true,
    forceNew: true,
    reconnection: false,
    timeout: patience,
  })
  for (const event of ['created', 'joined', 'ready', 'log', 'ipaddr'])
    socket.on(event, (...told) => console.debug('Chat:', event, ...told))
  await new Promise<void>((resolve, reject) => {
    socket.once('connect', resolve)
    socket.once('disconnect', () => reject(new RequestError('')))
    socket.once('connect_error', () => {
      // A socket that the server itself turned away is no longer active.
      reject(new RequestError('', socket.active ? 0 : 401))
      socket.close()
    })
  })
  socket.on('message', onMessage).once('disconnect', onEnd)
  if (/localhost|127\.0\.0/.test(location.hostname)) socket.emit('ipaddr')
  return {
    tell: (event, payload) => socket.emit(event, payload),
    ask: (event, payload) => socket.timeout(patience).emitWithAck(event, payload),
    close: () => socket.close(),
  }
}

/** Tests put a line of their own in the socket's place. */
export const chatServer = { open: openSocket }
