import { confirm } from '#frame/popups'
import { textMessages } from '#frame/texts'
import { t } from '#frame/translate'
import { disablePushNotificationForCurrentLogin } from './push'

/** Logs out once the user has confirmed it. */
export async function askLogout() {
  if (!(await confirm({ title: t(textMessages.messageSubject.logoutMessage), btnText: t('Log out') }))) return
  disablePushNotificationForCurrentLogin()
}
