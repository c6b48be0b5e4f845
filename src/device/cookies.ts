import { settings } from '#base/settings'
import { apisController } from '#server/addresses'
import { hardware } from './hardware'

/** Removes every cookie that the servers have set on this phone. */
export const clearAppCookies = async () => {
  if (settings.isDeviceReady && settings.production_mode) await hardware.clearCookies().catch(() => {})
}

/** A cookie that the web portal has set on this phone, in development also in a browser; "-0001" where it can't be read. */
export async function getValueFromCookies(name: string) {
  if (!settings.isDeviceReady && !settings.development_mode) return
  const { href } = new URL(apisController.base('_baseurl'), location.href)
  return hardware.cookies(href).then(
    cookies => cookies[name],
    () => '-0001',
  )
}

/** Sets a cookie for the pages of a server that open over the app. */
export const setCookie = (address: string, name: string, value: string) =>
  hardware.setCookie(new URL(address, location.href).href, name, value)
