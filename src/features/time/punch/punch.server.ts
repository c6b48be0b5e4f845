import { settings } from '#base/settings'
import { encryptPassword, encryptText } from '#server/crypto'
import { map, messageOf, named, oneOf, optional, type Read, record, reply, text, whole } from '#server/read'
import { moment } from '#server/readDates'
import { microService } from '#server/servers'

export type PunchType = 'PUNCHIN' | 'PUNCHOUT'

/** What stands in an address's place where there is none. */
export const noAddress = { unasked: 'not_required', unknown: 'Request Limit Exceed' }

/** What every punch tells, whichever way it goes. */
export interface Punch {
  Type: PunchType
  /** 0 and 0 for a punch without a position. */
  latitude: number
  longitude: number
  formattedAddress: string
  deviceId: string
  /** The stored selfie's file name. */
  selfiePath?: string
}

const storedSelfie = record({ fileName: text, blobPath: text })
export type StoredSelfie = Read<typeof storedSelfie>

const lastPunch = record({
  type: oneOf('PUNCHIN', 'PUNCHOUT'),
  time: moment('YYYY-MM-DD'),
  /** Else nobody knows which moment the time is. */
  hasZone: named(
    'time',
    map(text, time => /^\d+$|:\d.*(Z|[+-]\d\d:?\d\d)$/.test(time)),
  ),
})

/** What the server says of a punch that it took. */
const message = whole(messageOf)

export interface PasswordFields {
  companyCode: string
  employeeCode: string
  password: string
}

/** The punch flow covers the page and tells of failures itself. */
const asked = { quiet: true, timeout: 30_000 } as const

const facts = ({ latitude, longitude, formattedAddress, deviceId }: Punch) => ({
  latitude,
  longitude,
  location: '',
  formattedAddress,
  applicationVersion: settings.application_version,
  deviceId,
  isRequestFromMobile: true,
})

const kind = ({ Type, selfiePath }: Punch) => ({ Type, ...(selfiePath ? { selfiePath } : {}) })

export const punchInOutAfterLogin = (punch: Punch) =>
  microService.post('punchInOutAfterLogin', { ...facts(punch), ...kind(punch) }, message, asked)

/** Punches with what is typed on the login screen. */
export function mobilePunchInOut(punch: Punch, { companyCode, employeeCode, password }: PasswordFields) {
  const encrypted = settings.passwordEncryptionOn ? encryptPassword(password) : { password, syncValue: '' }
  return microService.post(
    'MobilePunchInOut',
    {
      ...facts(punch),
      subscription: companyCode,
      employeeCode,
      password: encrypted.password,
      syncVal: encrypted.syncValue,
      ...kind(punch),
    },
    message,
    asked,
  )
}

/** JSON without its braces, as the servers read what is encrypted as a whole. */
export const asMembers = (fields: Record<string, string>) => JSON.stringify(fields).slice(1, -1)

export const encryptFields = (fields: Record<string, string>) => encryptText(asMembers(fields))

export const quickPinPunchOut = (fields: Record<string, string>) =>
  microService.post('quickpin_punch_out', encryptFields(fields), message, asked)

/** Each way of punching has its own place for selfies. */
export const uploadSelfie = (
  key: 'uploadSelfieAfterLogin' | 'uploadSelfieOnLogin' | 'uploadSelfieOnQuickPin',
  form: FormData,
) => microService.post(key, form, reply(storedSelfie), { quiet: true, anyCode: true, timeout: 60_000 })

/** The latest punch of somebody who isn't logged in. */
export const lastPunchOnLogin = (fields: Record<string, string>) =>
  microService.post('lastPunchOnLogin', encryptFields(fields), optional(lastPunch), asked)
