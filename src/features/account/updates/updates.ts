import { versionCompare } from '#base/checks'
import { pause } from '#base/scope'
import { settings } from '#base/settings'
import { t } from '#base/translate'
import { session } from '#base/vars'
import deployment from '#deployment'
import { clearAppCookies } from '#device/cookies'
import { hardware } from '#device/hardware'
import { showPopup, showThirdPopup } from '#frame/popups'
import { toastAlert } from '#frame/toast'
import { getApplicationLatestVersion, getLaunchDetails } from './updates.server'

declare global {
  interface Settings {
    /** Looks once in a run for an update that Android makes by itself. */
    androidAutoUpdate: boolean
    /** The client build that this app is. */
    preDefineClients: string
  }
}

/** Takes away the notice about the missing screen lock, while it stands. */
let stop: AbortController | undefined
let offer = new AbortController()

/** Offers a newer app; a mandatory one (2) stops the one in use. */
export function updateExistingVersion(checkVersion: string, versionResult: number) {
  const installed = settings.applicationVersion ?? ''
  if (stop || versionCompare(installed, checkVersion, { zeroExtend: true }) !== -1) return
  const isMandatory = versionResult === 2
  const app = deployment.appName
  offer.abort()
  offer = new AbortController()
  showThirdPopup(
    'upgradeApp',
    {
      Title: isMandatory ? t('Mandatory Update') : t('App Update'),
      Message: isMandatory
        ? t(
            '{app} added more features in the new version of the App. Please download the updated application to continue.',
            { app },
          )
        : t('{app} added more features in the new version of the App. Please download the new Application.', {
            app,
          }),
      forceUpgrade: isMandatory,
      callBackFunction: () => hardware.openStore(),
    },
    offer.signal,
  )
}

export async function getVersionInfoAndMsg() {
  const { latestVersion, isMandatory } = (await getApplicationLatestVersion()).data
  if (latestVersion) updateExistingVersion(latestVersion, isMandatory ? 2 : 1)
}

export async function checkInAppUpdate() {
  if (!settings.isDeviceReady || !session.device.android || !settings.androidAutoUpdate) return
  await hardware.updateInApp()
  settings.androidAutoUpdate = false
}

/** A phone without a screen lock may not hold what the app shows. */
export async function checkDeviceHaveScreenLock() {
  if (settings.preDefineClients === 'ambrapreprod' || !settings.isDeviceReady || !settings.production_mode)
    return
  if (await hardware.hasScreenLock()) {
    stop?.abort()
    stop = undefined
    return
  }
  if (!session.device.android) {
    if (stop) return
    stop = new AbortController()
    showThirdPopup(
      'upgradeApp',
      {
        Title: 'Alert',
        Message:
          'This device lacks a screen lock, preventing further app use for security reasons. Please enable it.',
        forceUpgrade: 3,
      },
      stop.signal,
    )
    return
  }
  await clearAppCookies()
  toastAlert(t('This device lacks screen lock. For security, exit app.'), 4000)
  await pause(3000)
  await hardware.exit()
}

/** What an installed app looks after at its start and whenever it comes back. None of it may stop the others. */
export async function checkApp() {
  const lock = checkDeviceHaveScreenLock()
  await Promise.allSettled([lock, checkInAppUpdate(), lock.finally(getVersionInfoAndMsg)])
}

/** Shows what is new in the installed version. */
export async function getAppLaunchDetails() {
  const viewVersion = settings.application_version ?? ''
  const data = await getLaunchDetails(viewVersion)
  await showPopup('whatsNew', { data, viewVersion })
}
