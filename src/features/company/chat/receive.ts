import { now } from '#base/clock'
import { Happening } from '#base/happening'
import { getEmployeeCode } from '#base/identity'
import { isKioskLocked } from '#base/kioskLock'
import { pause } from '#base/scope'
import { settings } from '#base/settings'
import { t } from '#base/translate'
import { sessionVars } from '#base/vars'
import { schedule } from '#device/notifications'
import { navigate } from '#frame/pages'
import { toastrMessage } from '#frame/toast'
import { type ChatRecord, chatRecord, senderOf } from './message'
import { nameAtOnce } from './names'
import { chatAddress, colleaguesRoom, getMyChatRoomName, isChatOpen } from './rooms'
import { chatStore } from './store'

/** Somebody has written to the user, or is typing. */
export const heardFrom = new Happening<[code: string, isTyping: boolean]>()

const isForUser = ({ to }: ChatRecord) => to.toLowerCase() === getMyChatRoomName() && !sessionVars.userLogout

/** "known" where the message had come before, "lost" where the device can't keep it. */
async function keepReceived(record: ChatRecord) {
  const code = senderOf(record)
  const message = { text: record.msg, ts: record.ts ?? now(), isOwn: code === getEmployeeCode() }
  try {
    return (await chatStore().save({ code, name: '' }, message, !isChatOpen(code))) ? 'kept' : 'known'
  } catch (error) {
    console.warn('A chat message can’t be kept:', error)
    return 'lost'
  }
}

/** What takes away the last notice of somebody's message, by the sender's code. */
const lastNotices = new Map<string, () => void>()

/** Who writes on and on would cover the page: each message takes the place of the one before. */
function tellOnPage(record: ChatRecord, title: string) {
  const code = senderOf(record)
  lastNotices.get(code)?.()
  const button = { text: t('Reply'), onClick: () => navigate(chatAddress({ code, name: '' })) }
  lastNotices.set(code, toastrMessage({ title, message: record.msg.slice(0, 200), button }, 4000))
}

async function createLocalNotification(record: ChatRecord, title: string) {
  if (settings.isDeviceReady)
    await schedule({
      // The phone's ids have 31 bits.
      id: Math.floor(Math.random() * 2 ** 31),
      title,
      text: record.msg,
      group: colleaguesRoom(senderOf(record)),
      data: { room: record.to, msg: record },
    })
  else if (sessionVars.currentPage !== 'recentChats') tellOnPage(record, title)
}

/** Takes whatever the server sends as a "message". */
export async function receiveChatMessage(payload: unknown) {
  const record = chatRecord(payload)
  const code = senderOf(record)
  if (!code || !isForUser(record)) return
  const isTyping = record.type === 'USER_TYPING'
  heardFrom.tell(code, isTyping)
  if (isTyping || !record.msg) return
  const outcome = await keepReceived(record)
  const isSeen = () => outcome === 'known' || (outcome === 'kept' && isChatOpen(code))
  if (isSeen()) return
  const name = await Promise.race([nameAtOnce(code), pause(3000)]).catch(() => '')
  // A locked kiosk's screen is everybody's: there the chat counts it, and no more.
  if (isForUser(record) && !isSeen() && !isKioskLocked())
    await createLocalNotification(record, name || code.toUpperCase())
}
