import { settings } from '../session/settings'
import { session } from '../session/vars'

const isAndroid = () => !!settings.isDeviceReady && session.device.android

/** Whether the app may save files for other apps to see; only Android before version 13 asks. */
export async function getStoragePermission() {
  if (!isAndroid()) return true
  const { Filesystem } = await import('@capacitor/filesystem')
  const { publicStorage } = await Filesystem.requestPermissions()
  if (publicStorage === 'granted') return true
  const { getDeviceInformation } = await import('./information')
  return Number.parseInt((await getDeviceInformation()).version, 10) >= 13
}
