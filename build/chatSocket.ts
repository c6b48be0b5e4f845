import { Server } from 'socket.io'
import type { HttpServer } from 'vite'
import type { Guest, Tell } from '../suite/company/chat.ts'

/** Opens the demo company's chat rooms to real sockets. `admit` gives nothing for a token that isn't good. */
export function serveChat(server: HttpServer, admit: (token: unknown, tell: Tell) => Guest | undefined) {
  // The development server has a socket of its own on the same port.
  const sockets = new Server(server, { path: '/suite/chat', serveClient: false, destroyUpgrade: false })
  sockets.use((socket, next) => {
    socket.data.guest = admit(socket.handshake.auth.token, (event, ...told) => socket.emit(event, ...told))
    next(socket.data.guest ? undefined : new Error('Unauthorized'))
  })
  sockets.on('connection', socket => {
    const guest: Guest = socket.data.guest
    socket.onAny((event, payload, acknowledge) => {
      const answer = guest.hear(event, payload)
      if (answer && typeof acknowledge === 'function') acknowledge(answer)
    })
    socket.conn.on('packetCreate', ({ type }) => type === 'ping' && guest.ask())
    socket.conn.on('heartbeat', guest.answer)
    socket.on('disconnect', guest.leave)
  })
}
