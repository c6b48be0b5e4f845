import { now } from '#base/clock'
import { Happening } from '#base/happening'
import { getEmployeeCode } from '#base/identity'
import { sessionSignal } from '#base/scope'
import { settings } from '#base/settings'
import { sessionVars } from '#base/vars'
import { dismiss, schedule } from '#device/notifications'
import { toastAlert } from '#frame/toast'
import { type ChatRecord, chatRecord, senderOf } from './message'
import { colleaguesRoom, getMyChatRoomName, isChatOpen } from './rooms'
import { chatStore } from './store'

/** Somebody has written to the user, or is typing. */
export const heardFrom = new Happening<[code: string, isTyping: boolean]>()

/** True where the message had not come before. */
function keepReceived(record: ChatRecord) {
  const sender = senderOf(record)
  const message = { text: record.msg, ts: record.ts ?? now(), isOwn: sender.code === getEmployeeCode() }
  return chatStore().save(sender, message, !isChatOpen(sender.code))
}

async function createLocalNotification(record: ChatRecord) {
  const { code, name } = senderOf(record)
  if (settings.isDeviceReady) {
    const group = colleaguesRoom(code)
    sessionSignal().addEventListener('abort', () => dismiss(group).catch(console.warn))
    await schedule({
      // The phone's ids have 31 bits.
      id: Math.floor(Math.random() * 2 ** 31),
      title: name || code,
      text: record.msg,
      group,
      data: { room: record.to, msg: record },
    })
  } else if (sessionVars.currentPage !== 'recentChats')
    toastAlert(record.msg.slice(0, 200), 4000, name || code)
}

/** Takes whatever the server sends as a "message". */
export async function receiveChatMessage(payload: unknown) {
  const record = chatRecord(payload)
  const { code } = senderOf(record)
  const isForUser = () => record.to.toLowerCase() === getMyChatRoomName() && !sessionVars.userLogout
  if (!code || !isForUser()) return
  const isTyping = record.type === 'USER_TYPING'
  heardFrom.tell(code, isTyping)
  if (isTyping || !record.msg) return
  const isNew = await keepReceived(record)
  if (isNew && isForUser() && !isChatOpen(code)) await createLocalNotification(record)
}
