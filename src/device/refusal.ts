import { firstTexts } from '#base/firstTexts'
import { settings } from '#base/settings'
import { t } from '#base/translate'
import { alert, tell } from '#frame/popups'
import { hardware } from './hardware'

/**
 * Tells what the user has refused the app. A phone doesn't ask a second time, so there it also leads to the settings
 * where the user can allow it.
 */
export async function tellRefusal(message: string, title?: string) {
  if (!settings.isDeviceReady) return void (await tell(message, title))
  const answer = await alert({
    title: t(title ?? firstTexts.messageTitle.ohSnapTitle),
    message: t(message),
    btnText: t('Open settings'),
    secondBtnTxt: t('Ok'),
  })
  if (answer === 'main') await hardware.openAppSettings()
}

/** Tells why the camera can't be used. */
export const tellCameraTrouble = (error: unknown) =>
  (error as Error).name === 'NotAllowedError'
    ? tellRefusal('Please allow the camera and storage for this app in your phone settings.')
    : tell('The camera could not be started. Please close other apps that use it, then try again.')
