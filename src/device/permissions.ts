import { settings } from '#base/settings'
import { session } from '#base/vars'
import { hardware } from './hardware'
import { getDeviceInformation } from './information'

/** Whether files may be saved where other apps see them. A browser says no: it saves them itself. */
export async function getStoragePermission() {
  if (!settings.isDeviceReady) return false
  if (!session.device.android || (await hardware.maySaveFiles())) return true
  // Newer Androids don't ask any more, and refuse.
  return Number.parseInt((await getDeviceInformation()).version, 10) >= 13
}
