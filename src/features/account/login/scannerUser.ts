import { sessionVars } from '#base/vars'
import { readSecret, writeSecret } from '#device/secrets'
import { navigate } from '#frame/pages'
import { popupsClose, secondPopupsClose } from '#frame/popups'
import { asIs, isRecord, json } from '#server/read'

declare global {
  interface ScannerUser {
    userMobileNumber?: string
    /** The PIN must be changed before the first card is checked. */
    isPasswordResetRequired?: boolean
    configuration?: ScannerConfiguration
  }
}

export interface ScannerConfiguration {
  frontCameraOn?: boolean
  continuousScanning?: boolean
}

/** Whether somebody may check cards now. */
export const mayScan = () => {
  const { refreshToken, isPasswordResetRequired } = sessionVars.scannerUserDetails ?? {}
  return !!refreshToken && !isPasswordResetRequired
}

/** Keeps the scanner user for later starts, where the device can, but not the token of this one. */
export function keepScannerUser(user: ScannerUser) {
  sessionVars.scannerUserDetails = user
  const { mServiceToken: _, ...lasting } = user
  return writeSecret('digi_scanner_details', JSON.stringify(lasting)).catch(console.warn)
}

/** Takes up the scanner user of an earlier start. */
export async function readScannerUser() {
  const kept = json(asIs)(await readSecret('digi_scanner_details'))
  if (isRecord(kept)) sessionVars.scannerUserDetails = kept
}

export function forgetScannerUser() {
  sessionVars.scannerUserDetails = undefined
  return writeSecret('digi_scanner_details', undefined)
}

/** Ends the scanner user's session. */
export async function scanIDLogout() {
  secondPopupsClose()
  popupsClose()
  await forgetScannerUser()
  navigate('user_login', { replace: true })
}
