import { firstPageChosen } from '#base/loggedIn'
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
  if (!isForUser(room) || !record.fromEmployeeCode) return toastAlert(t(loginWithValidUser), 4000)
  navigate(chatAddress({ code: senderOf(record), name: '' }))
}

const isForUser = (room: string) => room.toLowerCase() === getMyChatRoomName()

let waiting = new AbortController()

/** The last tap before a login counts. */
function afterLogin(action: () => unknown) {
  waiting.abort()
  waiting = new AbortController()
  const { signal } = waiting
  firstPageChosen.listen(() => {
    waiting.abort()
    action()
  }, signal)
}

const open: OpenNotification = async ({ room, msg }) => {
  if (!room) return false
  const show = () => showChatWndowFromNotification(room, json(chatRecord)(msg))
  if (user) show()
  // A tap that starts the app comes before the kept sign-in is through.
  else if (hasKeptLogin()) afterLogin(show)
  else {
    toastAlert(t(loginForChat), 4000)
    // Somebody else may sign in.
    afterLogin(() => isForUser(room) && show())
  }
  return true
}

export default open
