import { getCompanyCode, getEmployeeCode } from '#base/identity'
import { settings } from '#base/settings'
import { user } from '#base/user'
import { session } from '#base/vars'
import { loggerAnalyticsAPICall } from '#device/analytics'
import { openOutside } from '#device/browser'
import { hardware } from '#device/hardware'
import { encryptPassword } from '#server/crypto'

declare global {
  interface Settings {
    /** The company has a learning portal of its own. */
    hasLearningPortal: boolean
    /** The internet radio of the company. */
    radioURL: string
    /** The company's report site. */
    reportSiteURL: string
    /** The maker's productivity app: its package's name and its pages in the stores. */
    productivityApp: { name: string; playStore: string; appStore: string }
  }
}

/** Opens the productivity app with the user signed in, or its page in the store. */
export async function launchKelvoProductivityApp() {
  const { name, playStore, appStore } = settings.productivityApp!
  const signIn = `kelvoprod://login?data=${user?.authToken}&&${getCompanyCode()}`
  if (settings.isDeviceReady && session.device.android)
    return (await hardware.hasApp(name)) ? hardware.openApp(signIn) : openOutside(playStore)
  openOutside(appStore)
  await hardware.openApp(signIn)
}

export function showTamrinRadio() {
  const address = settings.radioURL!
  openOutside(address)
  if (settings.isDeviceReady)
    loggerAnalyticsAPICall({
      Event: 'Tamrin Radio',
      EventCategory: 'Tamrin Radio launch',
      EventLabel: '',
      apiUrl: address,
    })
}

/** Opens the report site, which knows the user by the encrypted employee code. */
export function dorvekSSOToLaunch() {
  const { password, syncValue } = encryptPassword(getEmployeeCode())
  openOutside(settings.reportSiteURL + encodeURI(`?kelvohrlogin=${password}&key=${syncValue}`))
}
