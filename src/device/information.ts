import { settings } from '#base/settings'
import { session } from '#base/vars'
import { hardware } from './hardware'

export interface DeviceInformation {
  model: string
  manufacturer: string
  /** As the servers know it; a browser counts as "Android". */
  platform: string
  version: string
  deviceType: ReturnType<typeof getDeviceInformationOS>
  /** Every browser has the same id. */
  deviceuuid: string
  isVirtual?: boolean
}

export function getDeviceInformationOS() {
  if (session.device.android) return 'Android'
  return session.device.iOS ? 'iOS' : 'browser'
}

const browser: DeviceInformation = {
  model: 'itsABrowser',
  manufacturer: 'none',
  platform: 'Android',
  version: 'none',
  deviceType: 'browser',
  deviceuuid: 'itsABrowser',
}

/** What device this is; what a phone doesn't tell is as in a browser. */
export async function getDeviceInformation(): Promise<DeviceInformation> {
  if (!settings.isDeviceReady) return browser
  const told = Object.entries(await hardware.information()).filter(([, value]) => value !== undefined)
  return { ...browser, deviceType: getDeviceInformationOS(), ...Object.fromEntries(told) }
}
