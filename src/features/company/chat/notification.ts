import { navigate } from '#frame/pages'
import { textMessages } from '#frame/texts'
import { toastAlert } from '#frame/toast'
import { t } from '#frame/translate'
import { json } from '#server/read'
import { hasKeptLogin } from '#session/keptLogin'
import { loggedIn } from '#session/loggedIn'
import type { OpenNotification } from '#session/tappedNotification'
import { user } from '#session/user'
import { type ChatRecord, chatRecord, senderOf } from './message'
import { keepReceived } from './receive'
import { chatAddress, getMyChatRoomName } from './rooms'

const { loginForChat, loginWithValidUser } = textMessages.messages

async function showChatWndowFromNotification(room: string, record: ChatRecord) {
  const isForUser = room.toLowerCase() === getMyChatRoomName()
  if (!isForUser || !record.fromEmployeeCode) return toastAlert(t(loginWithValidUser), 4000)
  if (record.msg) await keepReceived(record)
  navigate(chatAddress(senderOf(record)))
}

/** A tap that starts the app comes before the kept sign-in is through. */
function afterLogin(action: () => unknown) {
  const waiting = new AbortController()
  loggedIn.listen(() => {
    waiting.abort()
    action()
  }, waiting.signal)
}

const open: OpenNotification = async ({ room, msg }) => {
  if (!room) return false
  const show = () => showChatWndowFromNotification(room, json(chatRecord)(msg))
  if (user) await show()
  else if (hasKeptLogin()) afterLogin(show)
  else toastAlert(t(loginForChat), 4000)
  return true
}

export default open
