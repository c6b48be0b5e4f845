import { settings } from '#base/settings'
import { getDeviceInformation } from '#device/information'
import { encryptText } from '#server/crypto'
import { first, map, type Read, record, reply, text, unread, yes } from '#server/read'
import { microService, scannerService } from '#server/servers'
import { cardHolder } from '../identity/identity.server'

const deviceId = async () => (await getDeviceInformation()).deviceuuid

export interface ScanLoginRequest {
  subscription: string
  mobileNumber: string
  pin: string
  syncVal: string
  lattitude: 0
  longitude: 0
  location: 'string'
  source: 'mobile'
  appVersion?: string
  deviceId: string
}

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
export type ScanLogin = Read<typeof scanLogin>

export async function nonEmployeeScanLogin(company: string, mobileNumber: string, typedPin: string) {
  const { input, syncVal } = encryptText(typedPin)
  const request: ScanLoginRequest = {
    subscription: company,
    mobileNumber,
    pin: input,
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

export interface ScanOtpRequest {
  token: string
  otp: string
  syncVal: string
}

export function nonEmployeeConfirmOTP(token: string, typed: string) {
  const { input: otp, syncVal } = encryptText(typed)
  const request: ScanOtpRequest = { token, otp, syncVal }
  return microService.post('nonEmployeeConfirmOTP', request, scanLogin, { anyCode: true })
}

export interface ResetPinRequest {
  oldPin: string
  newPin: string
  syncVal: string
}

export function nonEmployeeResetPin(old: string, pin: string) {
  const { input: oldPin, syncVal } = encryptText(old)
  const request: ResetPinRequest = { oldPin, newPin: encryptText(pin, syncVal).input, syncVal }
  return scannerService('nonEmployeeResetPin', request, unread)
}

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
