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
  /** The line is asked for a sign of life. */
  ask(): void
  /** It has given one: what it was told before it was asked has arrived. */
  answer(): void
  leave(): void
}

interface Room {
  /** Each line with the messages that may not have arrived: a phone that has lost its network looks as before. */
  present: Map<Tell, unknown[]>
  /** What nobody has received. */
  waiting: unknown[]
}

const roomsOf = kept(
  (company: Company) =>
    new Map<string, Room>(
      company.people.map(({ code }) => [roomOf(company.code, code), { present: new Map(), waiting: [] }]),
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
    // A line that the phone has lost may still be here. The app knows a message that comes again.
    const missed = new Set([...own.waiting.splice(0), ...[...own.present.values()].flat()])
    own.present.set(tell, [...missed])
    tell('ready')
    for (const message of missed) tell('message', message)
  }

  const pass = ({ room: name, msg }: ReturnType<typeof envelope>) => {
    const room = rooms.get(name)
    const { from, fromEmployeeCode, to, type } = chatRecord(msg)
    if (!room || to !== name || from !== ownName || roomOf(company.code, fromEmployeeCode) !== ownName) return
    const isToKeep = type !== 'USER_TYPING'
    for (const [deliver, onItsWay] of room.present) {
      if (isToKeep) onItsWay.push(msg)
      deliver('message', msg)
    }
    if (!room.present.size && isToKeep) room.waiting.push(msg)
    return { isonline: room.present.size > 0 }
  }

  let asked = 0

  return {
    ask() {
      asked = own.present.get(tell)?.length ?? 0
    },
    answer() {
      own.present.get(tell)?.splice(0, asked)
      asked = 0
    },
    hear(event, payload) {
      if (event === 'message') return pass(envelope(payload))
      if (event === 'isonline') return { isonline: !!rooms.get(envelope(payload).room)?.present.size }
      if (event === 'create or join' && payload === ownName) join()
      if (event === 'ipaddr') tell('ipaddr', '127.0.0.1')
    },
    leave() {
      const onItsWay = own.present.get(tell) ?? []
      own.present.delete(tell)
      if (!own.present.size) own.waiting.push(...onItsWay)
      for (const other of own.present.keys()) other('message', 'STATE_USER_LEFT')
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
