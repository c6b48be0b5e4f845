import deployment from '#deployment'
import { chatRecord, roomOf } from '#features/company/chat/message'
import { asIs, record, text } from '#server/read'
import type { Company } from '#suite/company'
import { type Answers, HttpError, kept, type Suite } from '#suite/suite'

/** Sends an event down one connection. */
export type Tell = (event: string, ...told: unknown[]) => unknown

/** One connection, as the chat server sees it. */
export interface Guest {
  /** Gives the acknowledgement; what is refused gets none. */
  hear(event: string, payload: unknown): { isonline: boolean } | undefined
  leave(): void
}

interface Room {
  present: Set<Tell>
  /** What was written while nobody was there. */
  waiting: unknown[]
}

const roomsOf = kept(
  (company: Company) =>
    new Map<string, Room>(
      company.people.map(({ code }) => [roomOf(company.code, code), { present: new Set(), waiting: [] }]),
    ),
)

const envelope = record({ room: text, msg: asIs })

/** Lets in who shows a micro-service token. A guest joins only their own room, and writes only as themselves. */
export function admitToChat(suite: Suite, token: unknown, tell: Tell): Guest | undefined {
  const login = suite.readToken(`Bearer ${token}`)
  if (!login) return
  const { company, person } = login
  const rooms = roomsOf(company)
  const ownName = roomOf(company.code, person.code)
  const own = rooms.get(ownName)
  if (!own) return

  const join = () => {
    const myId = crypto.randomUUID()
    if (own.present.size) tell('joined', ownName, myId)
    else tell('created', ownName, { myId })
    own.present.add(tell)
    tell('ready')
    for (const message of own.waiting.splice(0)) tell('message', message)
  }

  const pass = ({ room: name, msg }: ReturnType<typeof envelope>) => {
    const room = rooms.get(name)
    const { from, fromEmployeeCode, to, type } = chatRecord(msg)
    if (!room || to !== name || from !== ownName || roomOf(company.code, fromEmployeeCode) !== ownName) return
    for (const deliver of room.present) deliver('message', msg)
    if (!room.present.size && type !== 'USER_TYPING') room.waiting.push(msg)
    return { isonline: room.present.size > 0 }
  }

  return {
    hear(event, payload) {
      if (event === 'message') return pass(envelope(payload))
      if (event === 'isonline') return { isonline: !!rooms.get(envelope(payload).room)?.present.size }
      if (event === 'create or join' && payload === ownName) join()
      if (event === 'ipaddr') tell('ipaddr', '127.0.0.1')
    },
    leave() {
      own.present.delete(tell)
      for (const other of own.present) other('message', 'STATE_USER_LEFT')
    },
  }
}

export const open = ['pushNotifications']

export const portal: Answers['portal'] = {
  pushNotifications({ headers, body }) {
    const isKnown = headers.get('Authorization') === `Basic ${deployment.keys.pushRestApiKey}`
    if (!isKnown || body.app_id !== deployment.pushAppId) throw new HttpError(403, '{}')
    return { id: crypto.randomUUID(), recipients: body.include_external_user_ids.length }
  },
}
