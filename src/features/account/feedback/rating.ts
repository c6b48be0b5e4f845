import { settings } from '#base/settings'
import { t } from '#base/translate'
import { hardware } from '#device/hardware'
import { confirm } from '#frame/popups'

/** Invites a pleased user to rate the app in its store; a browser has none. */
export async function rateOurApplication() {
  if (!settings.isDeviceReady) return
  const answer = await confirm({
    title: t('Rate KelvoHR in the store?'),
    message: t('Your rating tells others whether the app is worth a try.'),
    btnText: t('Rate'),
    cancelText: t('Not now'),
  })
  if (answer) await hardware.openStore()
}
