import { now } from '#base/clock'
import { Happening } from '#base/happening'
import { localTable } from '#device/localData'
import type { Partner } from './message'
import { getMyChatRoomName } from './rooms'

/** One for each conversation. The name and the text are in Base64. */
interface ChatRow {
  ID: number
  ReceiverEmployeeCode: string
  ReceiverEmployeeName: string
  ChatMessage: string
  SendByMe: 0 | 1
  CreatedDate: number
  UpdatedDate: number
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

export interface Message {
  text: string
  ts: number
  isOwn: boolean
  isUnsent?: boolean
}

/** What is stored of the conversation with this person has changed. */
export const chatChanged = new Happening<[code: string]>()

const encode = (text: string) =>
  btoa(Array.from(new TextEncoder().encode(text), byte => String.fromCharCode(byte)).join(''))

const decode = (stored: string) =>
  new TextDecoder().decode(Uint8Array.from(atob(stored), char => char.charCodeAt(0)))

const keyOf = ({ ID }: MessageRow) => String(ID).padStart(9, '0')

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
  const chats = localTable<ChatRow>(`CommonChatForAll_${room}`)
  const messagesWith = (code: string) => localTable<MessageRow>(`Chat_${room}/${code}`)

  async function noteLast({ code, name }: Partner, { text, isOwn }: Message, isUnread: boolean) {
    const before = await chats.get(code)
    const time = now()
    await chats.put(code, {
      ID: before?.ID ?? (await chats.all()).length + 1,
      ReceiverEmployeeCode: code,
      ReceiverEmployeeName: encode(name || code),
      ChatMessage: encode(text),
      SendByMe: isOwn ? 1 : 0,
      CreatedDate: before?.CreatedDate ?? time,
      UpdatedDate: time,
      UnReadCount: isUnread ? (before?.UnReadCount ?? 0) + 1 : 0,
    })
  }

  return {
    /** Newest first. */
    recent: () =>
      inTurn(async () =>
        (await chats.all())
          .sort((one, other) => other.UpdatedDate - one.UpdatedDate)
          .map(row => ({
            code: row.ReceiverEmployeeCode,
            name: decode(row.ReceiverEmployeeName),
            text: decode(row.ChatMessage),
            isOwn: !!row.SendByMe,
            time: row.UpdatedDate,
            unread: row.UnReadCount,
          })),
      ),

    messages: (code: string) =>
      inTurn<Message[]>(async () =>
        (await messagesWith(code).all()).map(row => ({
          text: decode(row.ChatMessage),
          ts: row.CreatedDate,
          isOwn: !!row.SendByMe,
          isUnsent: !!row.IsUnsent,
        })),
      ),

    /** Stores a message once, or notes that it has gone out now. False where there was nothing new in it. */
    save: (partner: Partner, message: Message, isUnread = false) =>
      inTurn(async () => {
        const table = messagesWith(partner.code)
        const rows = await table.all()
        const ChatMessage = encode(message.text)
        const known = rows.find(row => row.CreatedDate === message.ts && row.ChatMessage === ChatMessage)
        if (known && !known.IsUnsent) {
          // Another window may have stored it.
          chatChanged.tell(partner.code)
          return false
        }
        const row: MessageRow = {
          ID: known?.ID ?? rows.length + 1,
          ChatMessage,
          SendByMe: message.isOwn ? 1 : 0,
          CreatedDate: message.ts,
          IsUnsent: message.isUnsent ? 1 : 0,
        }
        await table.put(keyOf(row), row)
        // A conversation that begins with an unsent message is found again too.
        if (!message.isUnsent || !(await chats.get(partner.code))) await noteLast(partner, message, isUnread)
        chatChanged.tell(partner.code)
        return true
      }),

    markRead: (code: string) =>
      inTurn(async () => {
        const row = await chats.get(code)
        if (row?.UnReadCount) await chats.put(code, { ...row, UnReadCount: 0 })
      }),
  }
}

export type RecentChat = Awaited<ReturnType<ReturnType<typeof chatStore>['recent']>>[number]
