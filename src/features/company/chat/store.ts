import { now } from '#base/clock'
import { Happening } from '#base/happening'
import { sessionSignal } from '#base/scope'
import { localTable } from '#device/localData'
import type { Partner } from './message'
import { getMyChatRoomName } from './rooms'
import { unreadMessages } from './unread'

/** One for each conversation. The name and the text are in Base64. */
interface ChatRow {
  ID: number
  ReceiverEmployeeCode: string
  /** The directory's; empty until that was asked. */
  ReceiverEmployeeName: string
  ChatMessage: string
  SendByMe: 0 | 1
  CreatedDate: number
  /** When it was written last: what has just come stands first, however old it is. */
  UpdatedDate: number
  /** The last message's own time; older rows have none. */
  MessageDate?: number
  UnReadCount: number
}

interface MessageRow {
  /** Counts the messages of a conversation as they come: two phones' clocks would not give their order. */
  ID: number
  ChatMessage: string
  SendByMe: 0 | 1
  /** By the writer's clock. */
  CreatedDate: number
  /** The server has not acknowledged it. */
  IsUnsent: 0 | 1
}

export interface KeptMessage {
  text: string
  ts: number
  isOwn: boolean
  isUnsent?: boolean
}

/** With its number in the conversation, from 1. */
export type StoredMessage = KeptMessage & { id: number }

/** What is stored of the conversation with this person has changed. */
export const chatChanged = new Happening<[code: string]>()

/** So many messages of a conversation are read at once. */
const messagesPageSize = 100

const day = 24 * 60 * 60_000

const encode = (text: string) =>
  btoa(Array.from(new TextEncoder().encode(text), byte => String.fromCharCode(byte)).join(''))

const decode = (stored: string) =>
  new TextDecoder().decode(Uint8Array.from(atob(stored), char => char.charCodeAt(0)))

const stored = (row: MessageRow): StoredMessage => ({
  id: row.ID,
  text: decode(row.ChatMessage),
  ts: row.CreatedDate,
  isOwn: !!row.SendByMe,
  isUnsent: !!row.IsUnsent,
})

const keyOf = (id: number) => String(Math.max(id, 1)).padStart(9, '0')

let lastTurn: Promise<unknown> = Promise.resolve()

/** Each step reads before it writes, so it waits for the one before. */
function inTurn<T>(step: () => Promise<T>) {
  const done = lastTurn.then(step)
  lastTurn = done.catch(() => {})
  return done
}

/** The chats of whoever is logged in now; what is under way at a log-out still ends in that person's tables. */
export function chatStore() {
  const room = getMyChatRoomName()
  const login = sessionSignal()
  const chats = localTable<ChatRow>(`CommonChatForAll_${room}`)
  const messagesWith = (code: string) => localTable<MessageRow>(`Chat_${room}/${code}`)

  /** The row of a message that has come before: it stands above none that was written a day earlier. */
  async function findRow(code: string, { ts }: KeptMessage, ChatMessage: string, lastId: number) {
    for (let count = messagesPageSize; ; count *= 2) {
      const rows = await messagesWith(code).all(keyOf(lastId - count + 1))
      const known = rows.find(row => row.CreatedDate === ts && row.ChatMessage === ChatMessage)
      if (known || count >= lastId || rows[0]!.CreatedDate < ts - day) return known
    }
  }

  async function noteLast({ code, name }: Partner, { text, ts, isOwn }: KeptMessage, isUnread: boolean) {
    const before = await chats.get(code)
    const time = now()
    await chats.put(code, {
      ID: before?.ID ?? (await chats.all()).length + 1,
      ReceiverEmployeeCode: code,
      ReceiverEmployeeName: name ? encode(name) : (before?.ReceiverEmployeeName ?? ''),
      ChatMessage: encode(text),
      SendByMe: isOwn ? 1 : 0,
      CreatedDate: before?.CreatedDate ?? time,
      UpdatedDate: time,
      MessageDate: ts,
      UnReadCount: isUnread ? (before?.UnReadCount ?? 0) + 1 : 0,
    })
    await countUnread()
  }

  async function countUnread() {
    const count = (await chats.all()).reduce((sum, row) => sum + (row.UnReadCount || 0), 0)
    if (!login.aborted) unreadMessages.set({ count })
  }

  return {
    /** Newest first. */
    recent: () =>
      inTurn(async () => {
        const rows = (await chats.all()).sort((one, other) => other.UpdatedDate - one.UpdatedDate)
        return Promise.all(
          rows.map(async row => {
            const last = await messagesWith(row.ReceiverEmployeeCode).last()
            return {
              code: row.ReceiverEmployeeCode,
              name: decode(row.ReceiverEmployeeName),
              text: decode(row.ChatMessage),
              isOwn: !!row.SendByMe,
              time: row.MessageDate ?? row.UpdatedDate,
              unread: row.UnReadCount,
              unsent: last?.IsUnsent ? stored(last) : undefined,
            }
          }),
        )
      }),

    /** What the directory has called this person; '' where it wasn't asked yet. */
    nameOf: (code: string) => inTurn(async () => decode((await chats.get(code))?.ReceiverEmployeeName ?? '')),

    rename: ({ code, name }: Partner) =>
      inTurn(async () => {
        const row = await chats.get(code)
        const ReceiverEmployeeName = encode(name)
        if (!row || row.ReceiverEmployeeName === ReceiverEmployeeName) return
        await chats.put(code, { ...row, ReceiverEmployeeName })
        chatChanged.tell(code)
      }),

    /** The newest messages, in the order in which they came; those from a number on, or up to one, where they are given. */
    messages: (code: string, from?: number, to?: number) =>
      inTurn<StoredMessage[]>(async () => {
        const table = messagesWith(code)
        const first = from ?? ((await table.last())?.ID ?? 0) - messagesPageSize + 1
        return (await table.all(keyOf(first), to === undefined ? to : keyOf(to))).map(stored)
      }),

    /** Stores a message once, or notes that it has gone out now. False where there was nothing new in it. */
    save: (partner: Partner, message: KeptMessage, isUnread = false) =>
      inTurn(async () => {
        const table = messagesWith(partner.code)
        const lastId = (await table.last())?.ID ?? 0
        const ChatMessage = encode(message.text)
        const known = lastId ? await findRow(partner.code, message, ChatMessage, lastId) : undefined
        if (known && !known.IsUnsent) {
          // Another window may have stored it.
          chatChanged.tell(partner.code)
          return false
        }
        const ID = known?.ID ?? lastId + 1
        await table.put(keyOf(ID), {
          ID,
          ChatMessage,
          SendByMe: message.isOwn ? 1 : 0,
          CreatedDate: message.ts,
          IsUnsent: message.isUnsent ? 1 : 0,
        })
        // A conversation that begins with an unsent message is found again too.
        if (!message.isUnsent || !(await chats.get(partner.code))) await noteLast(partner, message, isUnread)
        chatChanged.tell(partner.code)
        return true
      }),

    markRead: (code: string) =>
      inTurn(async () => {
        const row = await chats.get(code)
        if (!row?.UnReadCount) return
        await chats.put(code, { ...row, UnReadCount: 0 })
        await countUnread()
      }),

    countUnread: () => inTurn(countUnread),
  }
}

export type RecentChat = Awaited<ReturnType<ReturnType<typeof chatStore>['recent']>>[number]
