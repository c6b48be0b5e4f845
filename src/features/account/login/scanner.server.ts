import { getDeviceInformation } from '#device/information'
import type { OptionsOf } from '#frame/view'
import { encryptText } from '#server/crypto'
import { microService, scannerService } from '#server/servers'
import { settings } from '#session/settings'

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
export interface ScanLogin {
  refreshToken?: string
  isPasswordResetRequired?: boolean
  token?: string
}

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
  return microService.post<ScanLogin>('nonEmployeeScanLogin', request, { anyCode: true })
}

export interface ScanOtpRequest {
  token: string
  otp: string
  syncVal: string
}

export function nonEmployeeConfirmOTP(token: string, typed: string) {
  const { input: otp, syncVal } = encryptText(typed)
  const request: ScanOtpRequest = { token, otp, syncVal }
  return microService.post<ScanLogin>('nonEmployeeConfirmOTP', request, { anyCode: true })
}

export interface ResetPinRequest {
  oldPin: string
  newPin: string
  syncVal: string
}

export function nonEmployeeResetPin(old: string, pin: string) {
  const { input: oldPin, syncVal } = encryptText(old)
  const request: ResetPinRequest = { oldPin, newPin: encryptText(pin, syncVal).input, syncVal }
  return scannerService('nonEmployeeResetPin', request)
}

/** Whose card it is, as the dialog that tells of it takes them. */
type CardHolder = OptionsOf<Popups['scanDigitalIdSuccess']>['userDetails']

export const scanDigitalIDQRCode = async (
  qrCode: string,
  { latitude, longitude }: { latitude: number; longitude: number },
) =>
  scannerService<CardHolder | null>(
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
    { anyCode: true },
  )
