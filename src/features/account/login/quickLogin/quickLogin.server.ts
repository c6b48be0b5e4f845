import { getCompanyCode, getEmployeeCode } from '#base/identity'
import { user } from '#base/user'
import { getDeviceInformation } from '#device/information'
import { coreReply, first, inside, list, type Read, record, text, unread, yes } from '#server/read'
import { moment } from '#server/readDates'
import { coreService, microService, quiet } from '#server/servers'

/** A phone on which the employee signs in with a PIN. */
const boundDevice = record({
  DeviceId: text,
  DeviceManufacturerName: text,
  DeviceOS: text,
  BoundOn: moment('DD/MM/YYYY'),
})
export type BoundDevice = Read<typeof boundDevice>

const who = () => ({
  SubscriptionName: getCompanyCode(),
  EmpCode: getEmployeeCode(),
  Source: 'Mobile',
  Token: user?.authToken ?? '',
})

/** The phones that are bound to the user. */
export const getBindDevices = (quiet = false) =>
  coreService.post('getBindDevices', who(), inside('Table1', list(boundDevice)), { quiet })

const binding = coreReply({
  Status: yes,
  /** The employee's M-PIN, encrypted, and its key. */
  Response: record({ ResponseString: text, SyncValue: text }),
})

export async function bindDeviceForBankUser() {
  const { deviceuuid, manufacturer, platform } = await getDeviceInformation()
  const isBrowser = deviceuuid === 'itsABrowser'
  return coreService.post(
    'bindDeviceForBankUser',
    {
      ...who(),
      DeviceId: deviceuuid,
      DeviceOS: platform,
      DeviceManufacturerName: isBrowser ? 'itsABrowser' : manufacturer,
    },
    binding,
    { anyCode: true },
  )
}

/** Gives the token with which a finger or a face signs in. */
export async function registerBFToken() {
  const { deviceuuid } = await getDeviceInformation()
  const sent = { ...who(), DeviceId: deviceuuid }
  const { Table1 } = await coreService.post(
    'registerBFToken',
    sent,
    record({ Table1: first(record({ BFToken: text })) }),
  )
  return Table1?.BFToken
}

/** Tells the suite that the user has logged in. */
export const kelvoAuthLoginTracking = () =>
  microService
    .post('logUserIpAfterLogin', { authToken: user?.authToken, source: 'mobile' }, unread, quiet)
    .catch(() => {})
