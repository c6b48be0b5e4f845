import { textMessages } from '#base/texts'
import { t } from '#base/translate'
import { sessionVars } from '#base/vars'
import { getDeviceInformation } from '#device/information'
import { scanCode } from '#device/scanner'
import { showPopup, tell } from '#frame/popups'
import { toastAlert } from '#frame/toast'
import { positionFor } from '#session/position'
import { type DigitalCard, generateSelfDigitalIdAfterLogin, scanDigitalIDQRCode } from './identity.server'

declare global {
  interface SessionVars {
    /** The identity card to show. */
    digitalIDInformation: DigitalCard
  }
}

/** Whether the company gives the user one. */
export const hasDigitalId = () => sessionVars.kelvoIDConfig === 1 && !!sessionVars.KelvoIDBannerAllowed

/** Has the user's own identity card made for this device and shows it. */
export async function showDigitalId() {
  const { deviceuuid: deviceId } = await getDeviceInformation()
  const place = await positionFor('id')
  const { code, data, message } = await generateSelfDigitalIdAfterLogin({
    screenCode: 'afterLogin',
    deviceId,
    latitude: place?.latitude || '',
    longitude: place?.longitude || '',
  })
  if (code !== 1 || !data.digitalIdData.length)
    return toastAlert(t(message || 'Something went wrong, please try again.'), 7000)
  sessionVars.digitalIDInformation = data
  await showPopup('digitalIdCard')
}

/** Scans the code on somebody's identity card and has it checked; goes on with the next card while the user wants. */
export async function scanQRCodeDigitalSignature(): Promise<void> {
  const qrCode = await scanCode(t('Scan an ID card'))
  if (!qrCode?.trim()) return toastAlert(t('No code was scanned.'))
  if (await checkDigitalSignature(qrCode)) return scanQRCodeDigitalSignature()
}

/** Shows whose card a scanned text belongs to; true where the user wants to scan another one. */
async function checkDigitalSignature(qrCode: string) {
  const { deviceuuid: deviceId } = await getDeviceInformation()
  const place = await positionFor('id')
  const { code, data, message } = await scanDigitalIDQRCode({
    qrCode,
    latitude: place?.latitude ?? 0,
    longitude: place?.longitude ?? 0,
    location: place?.address ?? 'string',
    Location: place?.address,
    deviceId,
    source: 'mobile',
    screenCode: 'login',
  })
  if (code === 1 && data)
    return showPopup('scanDigitalIdSuccess', { userDetails: message ? { ...data, message } : data })
  await tell(message || 'Something went wrong, Please try again.', textMessages.messageTitle.errorTitle)
}

/** Tells what comes, then shows the user's own identity card. */
export async function launchKelvoIDFromBanner() {
  await showPopup('kelvoIDAcknowledgePopup', { source: 'banner' })
}
