import { textMessages } from '#base/texts'
import { t } from '#base/translate'
import { confirm, hasUnsent } from '#frame/popups'
import { isOwn, loginsLeft } from './leftUnsent'
import { disablePushNotificationForCurrentLogin } from './push'

/** Logs out once the user has confirmed it. */
export async function askLogout() {
  // Also in other windows, which are logged out with this one.
  const isLosing = hasUnsent() || loginsLeft(isOwn).length > 0
  const isSure = await confirm({
    title: t(textMessages.messageSubject.logoutMessage),
    message: isLosing ? t('Something that you have entered is not sent yet. It will be lost.') : undefined,
    btnText: t('Log out'),
  })
  if (!isSure) return
  disablePushNotificationForCurrentLogin()
}
