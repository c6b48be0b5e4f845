import { now } from '#base/clock'
import { getEmployeeCode, getEmployeeName } from '#base/identity'
import { sessionSignal } from '#base/scope'
import { settings } from '#base/settings'
import { t } from '#base/translate'
import { sessionVars } from '#base/vars'
import deployment from '#deployment'
import { toastAlert } from '#frame/toast'
import { optional, record, yes } from '#server/read'
import { headCommunication } from '#server/serverTime'
import { connectChatSocket } from './connection'
import type { Partner } from './message'
import { sendPushNotification } from './push.server'
import { colleaguesRoom, getMyChatRoomName, isChatOpen } from './rooms'
import { chatChanged, chatStore, type KeptMessage } from './store'

declare global {
  interface SessionVars {
    /** When the last typing signal went out, to whomever. */
    lastTypeSend: number
  }
}

const answer = optional(record({ isonline: yes }))

/** The times of the messages that wait for their acknowledgement. */
const underWay = new Set<number>()

export const isBeingSent = ({ ts }: KeptMessage) => underWay.has(ts)

let lastTime = 0

/** The time also tells one message from the next, and each reply of a server may set the clock back a little. */
function nextTime() {
  const time = now()
  lastTime = time <= lastTime && lastTime - time < 2000 ? lastTime + 1 : time
  return lastTime
}

function envelopeOf<Text>({ code, name }: Partner, msg: Text, type: 'TEXT' | 'USER_TYPING', ts: number) {
  const room = colleaguesRoom(code)
  return {
    room,
    msg: {
      msg,
      type,
      fromEmployeeCode: getEmployeeCode(),
      to: room,
      toName: name,
      fromName: getEmployeeName({ isSalutation: true }),
      from: getMyChatRoomName(),
      ts,
    },
  }
}

/** False where the server did not take the message. */
async function transmit(partner: Partner, { text, ts }: Pick<KeptMessage, 'text' | 'ts'>) {
  const envelope = envelopeOf(partner, text, 'TEXT', ts)
  const line = navigator.onLine && (await connectChatSocket())
  if (!line) return false
  headCommunication()
  try {
    const told = answer(await line.ask('message', envelope))
    if (told && !told.isonline && settings.isDeviceReady && deployment.pushAppId)
      sendPushNotification(envelope)
    return true
  } catch {
    // A line that doesn't answer is dead, whatever it says of itself.
    line.close()
    return false
  }
}

/** Sends a message; one that is sent again keeps its time, by which its receiver knows it. */
export async function sendChatMessage(partner: Partner, text: string, ts = nextTime()) {
  if (underWay.has(ts)) return
  const [store, login] = [chatStore(), sessionSignal()]
  /** False where the device can't keep it. */
  const save = (isUnsent: boolean) =>
    store.save(partner, { text, ts, isOwn: true, isUnsent }).then(
      () => true,
      error => console.warn('A chat message can’t be kept:', error),
    )
  sessionVars.lastTypeSend = undefined
  underWay.add(ts)
  const saved = save(true)
  const isSent = await transmit(partner, { text, ts })
  const isKept = await (isSent ? save(false) : saved)
  underWay.delete(ts)
  chatChanged.tell(partner.code)
  const isToTell = !isKept || (!isSent && !isChatOpen(partner.code))
  if (isToTell && !login.aborted) toastAlert(text, 4000, t(isSent ? 'Sent' : 'Not sent'))
}

export async function sendTypingStatus(partner: Partner, isOnline: boolean) {
  if (Date.now() - (sessionVars.lastTypeSend ?? 0) <= 7000) return
  sessionVars.lastTypeSend = Date.now()
  const envelope = envelopeOf(partner, null, 'USER_TYPING', now())
  if (!isOnline) headCommunication()
  ;(await connectChatSocket())?.tell('message', envelope)
}

export async function checkOnlineStatus(code: string) {
  const line = await connectChatSocket()
  const told = await line?.ask('isonline', { room: colleaguesRoom(code) }).catch(() => undefined)
  return !!answer(told)?.isonline
}
