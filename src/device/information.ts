import { Capacitor } from '@capacitor/core'
import { Device } from '@capacitor/device'

export interface DeviceInformation {
  deviceuuid: string
  platform: string
  manufacturer: string
  model: string
  version: string
}

let known: DeviceInformation | undefined

/** What phone this is; every browser has the same id. */
export async function getDeviceInformation(): Promise<DeviceInformation> {
  if (known) return known
  const { platform, manufacturer, model, osVersion } = await Device.getInfo()
  const deviceuuid = Capacitor.isNativePlatform() ? (await Device.getId()).identifier : 'itsABrowser'
  known = { deviceuuid, platform, manufacturer, model, version: osVersion }
  return known
}
