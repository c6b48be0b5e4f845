import { textMessages } from '#base/texts'
import { t } from '#base/translate'
import { confirm } from '#frame/popups'
import { disablePushNotificationForCurrentLogin } from './push'

/** Logs out once the user has confirmed it. */
export async function askLogout() {
  if (!(await confirm({ title: t(textMessages.messageSubject.logoutMessage), btnText: t('Log out') }))) return
  disablePushNotificationForCurrentLogin()
}
