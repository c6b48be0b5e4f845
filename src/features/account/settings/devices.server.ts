import { user } from '#base/user'
import { sessionVars } from '#base/vars'
import { first, type Id, id, list, optional, type Read, record, text, unread, yes } from '#server/read'
import { moment, momentOrDay } from '#server/readDates'
import { harmless, microService, orNone, quiet } from '#server/servers'

/** The server notes the phone's address beside what is done to devices. Pages look it up early; nothing waits for it. */
const knownAddress = () => ({ ipAddress: sessionVars.currentIP ?? '' })

/** Ends the binding of the user's phones to their M-PIN. */
export const releaseBindDevices = (deviceIds: string[]) =>
  microService.post('releaseBindDevices', { deviceIds, ...knownAddress() }, unread, harmless)

/** A phone that belongs to an employee. */
const mappedDevice = record({
  deviceId: text,
  platform: text,
  model: text,
  manufacturer: text,
  employeeCode: text,
  employeeName: text,
  createdDate: moment('DD/MM/YYYY'),
  isPrimary: yes,
  /** An administrator has not agreed yet. */
  isPending: yes,
})
export type MappedDevice = Read<typeof mappedDevice>

export const getUserDevices = () => microService.get('getUserDevices', undefined, list(mappedDevice), quiet)

/** Whose a device is; nothing where it is nobody's. */
export async function getDeviceOwner(Search: string) {
  const mapped = await microService.get('getUserDevices', { Search }, first(mappedDevice), orNone)
  return mapped?.employeeCode ? mapped : undefined
}

export interface MappingRequest {
  deviceId: string
  platform: string
  model: string
  manufacturer: string
  ipAddress: string
}

export const requestForNewDevice = (device: Omit<MappingRequest, 'ipAddress'>) =>
  microService.post(
    'requestForNewDevice',
    { ...device, ...knownAddress() },
    record({ isPending: optional(yes) }),
    harmless,
  )

export const setPrimaryDevice = (deviceId: string) =>
  microService.post('setPrimaryDevice', { deviceId }, unread, harmless)

/** A device as administrators see it. */
const deviceDetails = record({
  DeviceID: text,
  EmployeeName: text,
  EmployeeCode: text,
  /** Maker and model. */
  Type: text,
  EmployeePhoto: text,
  /** The limit of devices doesn't hold for it. */
  isException: yes,
})
export type DeviceDetails = Read<typeof deviceDetails>

export const getDeviceDetails = (search: string, onlyExceptions: boolean) =>
  microService.get(
    'getDeviceDetails',
    {
      search,
      forAllUser: true,
      PageIndex: 1,
      PageSize: 100,
      ...(onlyExceptions && { onlyExceptions }),
    },
    list(deviceDetails),
    quiet,
  )

export const releaseDevices = (devices: Pick<DeviceDetails, 'DeviceID' | 'EmployeeCode'>[]) =>
  microService.post('releaseDevices', { devices, ...knownAddress() }, unread, harmless)

export const addDeviceInException = (device: Pick<DeviceDetails, 'DeviceID' | 'EmployeeCode'>) =>
  microService.post('addDeviceInException', device, unread, harmless)

export const saveDeviceConfiguration = (limits: { maxDeviceLimit: number; autoApproveDevice: number }) =>
  microService.post('saveDeviceConfiguration', limits, unread, harmless)

/** A device on which the user is signed in, or which gets their notifications. */
const activeDevice = record({
  id,
  model: text,
  platform: text,
  lastActive: momentOrDay('DD/MM/YYYY'),
  /** The device in hand. */
  isCurrent: yes,
})
export type ActiveDevice = Read<typeof activeDevice>

export const getRegisterDeviceForNotification = () =>
  microService.get('getRegisterDeviceForNotification', undefined, list(activeDevice), {
    zeroIsNone: true,
    timeout: 30_000,
  })

export const deactivateDeviceForPushNotification = (id: Id) =>
  microService.post('deactivateDeviceForPushNotification', { id }, unread, harmless)

export const getActiveSessions = () =>
  microService.post('getActiveSessions', { authToken: user?.authToken }, list(activeDevice))

export const logoutSession = (id: Id) => microService.post('logoutSession', { id }, unread, harmless)
