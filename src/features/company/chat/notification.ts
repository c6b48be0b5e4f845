import { loggedIn } from '#base/loggedIn'
import { textMessages } from '#base/texts'
import { t } from '#base/translate'
import { user } from '#base/user'
import { navigate } from '#frame/pages'
import { toastAlert } from '#frame/toast'
import { json } from '#server/read'
import { hasKeptLogin } from '#session/keptSession'
import type { OpenNotification } from '#session/tappedNotification'
import { type ChatRecord, chatRecord, senderOf } from './message'
import { chatAddress, getMyChatRoomName } from './rooms'

const { loginForChat, loginWithValidUser } = textMessages.messages

/** What the notification says isn't kept: anybody may have written it. The chat server brings the message itself. */
function showChatWndowFromNotification(room: string, record: ChatRecord) {
  const isForUser = room.toLowerCase() === getMyChatRoomName()
  if (!isForUser || !record.fromEmployeeCode) return toastAlert(t(loginWithValidUser), 4000)
  // The name is the directory's, not what the notification says.
  navigate(chatAddress({ ...senderOf(record), name: '' }))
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
  if (user) show()
  else if (hasKeptLogin()) afterLogin(show)
  else toastAlert(t(loginForChat), 4000)
  return true
}

export default open
