import { disablePushNotificationForCurrentLogin } from '#session/push'
import { confirm, secondPopupsClose, showPopup } from './popups'
import { textMessages } from './texts'
import { t } from './translate'

/** Opens the full menu in place of whatever popup was open. */
export function openMenu() {
  secondPopupsClose()
  return showPopup('sideMenu')
}

/** Logs out once the user has confirmed it. */
export async function askLogout() {
  if (!(await confirm({ title: t(textMessages.messageSubject.logoutMessage), btnText: t('Log out') }))) return
  disablePushNotificationForCurrentLogin()
}
