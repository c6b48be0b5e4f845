import { user } from '#base/user'
import { afterNavigation } from '#frame/pages'
import { tell } from '#frame/popups'
import { logoutThisWindow } from './logout'

/** The windows of a browser share the login's cookie: only the latest login may go on. */
const windows = new BroadcastChannel('login')

windows.onmessage = async () => {
  if (!user) return
  logoutThisWindow()
  await afterNavigation()
  tell('Somebody signed in in another window of this browser, so you are signed out here.')
}

export const endOtherWindows = () => windows.postMessage('')
