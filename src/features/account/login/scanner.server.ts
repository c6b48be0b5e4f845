/*
 * Sends the scanner user's requests: signing in, confirming a one-time password, changing the PIN
 * and checking a card. PINs and passwords are encrypted before they leave, and the matching
 * syncVal travels with them. Signing in and confirming share one reader for their replies, so the
 * caller can treat both answers alike.
 */
import { settings } from '#base/settings'
import { getDeviceInformation } from '#device/information'
import { encryptText } from '#server/crypto'
import { first, map, type Read, record, reply, text, unread, yes } from '#server/read'
import { microService, scannerService } from '#server/servers'
import { cardHolder } from '../identity/identity.server'

const deviceId = async () => (await getDeviceInformation()).deviceuuid

/** `refreshToken` where the user is in; `token` where a one-time password is wanted first. */
const scanLogin = map(
  reply(record({ refreshToken: text, isPasswordResetRequired: yes, token: text })),
  ({ code, data, message }) => ({
    ...data,
    isSaved: code === 1 && !!data.refreshToken,
    isPending: code === 1 && !!data.token,
    message,
  }),
)
/**
 * A code of 1 with a token but no refresh token gives isPending; any code other than 1 makes both
 * flags false and leaves the message to explain.
 */
export type ScanLogin = Read<typeof scanLogin>

export async function nonEmployeeScanLogin(subscription: string, mobileNumber: string, typedPin: string) {
  // Each call encrypts anew, so the PIN and syncVal sent must come from the same result.
  const { input: pin, syncVal } = encryptText(typedPin)
  const request = {
    subscription,
    mobileNumber,
    pin,
    syncVal,
    lattitude: 0,
    longitude: 0,
    location: 'string',
    source: 'mobile',
    appVersion: settings.application_version,
    deviceId: await deviceId(),
  }
  return microService.post('nonEmployeeScanLogin', request, scanLogin, { anyCode: true })
}

export function nonEmployeeConfirmOTP(token: string, typed: string) {
  const { input: otp, syncVal } = encryptText(typed)
  return microService.post('nonEmployeeConfirmOTP', { token, otp, syncVal }, scanLogin, { anyCode: true })
}

export function nonEmployeeResetPin(old: string, pin: string) {
  const { input: oldPin, syncVal } = encryptText(old)
  // The new PIN is encrypted with the syncVal of the old one, because the request carries a single
  // syncVal for both.
  const { input: newPin } = encryptText(pin, syncVal)
  return scannerService('nonEmployeeResetPin', { oldPin, newPin, syncVal }, unread)
}

/**
 * Replies with other codes are let through as well, so the caller has to test the code before
 * using the card holder's data.
 */
export const scanDigitalIDQRCode = async (
  qrCode: string,
  { latitude, longitude }: { latitude: number; longitude: number },
) =>
  scannerService(
    'scanDigitalIDQRCode',
    {
      qrCode,
      latitude,
      longitude,
      location: 'string',
      deviceId: await deviceId(),
      source: 'mobile',
      screenCode: 'login',
    },
    reply(first(cardHolder)),
    { anyCode: true },
  )
