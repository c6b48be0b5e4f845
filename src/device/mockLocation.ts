/*
 * Keeps the user from going on while positions may be made up. One check asks the phone whether
 * its position is mocked, and throws if so; the other looks for the apps of a configured list, and
 * answers false. Both show a popup whose button closes what is open and leaves.
 */
import { html } from 'lit'
import { getCompanyCode, getEmployeeCode } from '#base/identity'
import { settings } from '#base/settings'
import { t } from '#base/translate'
import deployment from '#deployment'
import { backButtonHandler } from '#frame/back'
import { popupsClose, secondPopupsClose, showThirdPopup } from '#frame/popups'
import { aborted } from '#server/errors'
import { logEvent } from './analytics'
import { hardware } from './hardware'

/** Stops the app, and whatever wanted a position, while another app makes positions up. */
export async function checkAnyFakeLocation() {
  // The setting comes first: where mocked positions are allowed, the phone isn't even asked.
  if (!settings.mockLocationNotAllowed || !(await hardware.isLocationMocked())) return
  showThirdPopup('upgradeApp', {
    Title: 'Fake location alert',
    Message:
      'We have identified that mock location is enabled on your device, which is not permitted by our app. We kindly request you to disable mock location in order to continue using our services.',
    forceUpgrade: 6,
    buttonText: 'Ok',
    callBackFunction() {
      secondPopupsClose()
      popupsClose()
      hardware.exit()
    },
  })
  const who = `${getCompanyCode()}_eCode_${getEmployeeCode()}_appVersion_${settings.application_version}`
  logEvent('FAKE_GPS', 'FAKE_GPS_APP_FOUND', `FAKE_GPS_APP_FOUND ${who}`)
  // The popup isn't awaited; this throw is what ends the caller's work.
  throw aborted()
}

/** Whether no app that makes positions up is installed; one that is has to go first. */
export async function checkAllFakeLocationApps() {
  for (const { pk, name } of deployment.fakeLocationApps) {
    // A query that fails counts as not installed, and the search goes on.
    if (!(await hardware.hasApp(pk).catch(() => false))) continue
    secondPopupsClose()
    showThirdPopup('upgradeApp', {
      Title: 'Fake location apps found',
      Message: html`${t('Your device have fake location apps,')}<br /><b>${name}</b><br />${t('Please uninstall fake location apps or developer mode should be off and relaunch the app to continue.')}`,
      forceUpgrade: 6,
      buttonText: 'Ok',
      callBackFunction() {
        popupsClose()
        backButtonHandler()
      },
    })
    // The first app found ends the search, so of two only one is named.
    return false
  }
  return true
}
