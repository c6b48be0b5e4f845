import { sessionVars } from '#session/vars'
import { microService } from '#server/servers'
import { user } from '#session/user'

/** The server notes the phone's address beside what is done to devices. Pages look it up early; nothing waits for it. */
const knownAddress = () => ({ ipAddress: sessionVars.currentIP ?? '' })

/** Ends the binding of the user's phones to their M-PIN. */
export const releaseBindDevices = (deviceIds: string[]) =>
  microService.post('releaseBindDevices', { deviceIds, ...knownAddress() })

/** A phone that belongs to an employee. */
export interface MappedDevice {
  deviceId: string
  platform: string
  model: string
  manufacturer: string
  employeeCode: string
  employeeName: string
  createdDate: string
  isPrimary: boolean
  /** An administrator has not agreed yet. */
  isPending: boolean
}

/** The user's own devices, or with `Search` those of this id, whoever has them. */
export const getUserDevices = (Search?: string) =>
  microService.get<MappedDevice[] | null>('getUserDevices', { Search }, { quiet: true })

export interface MappingRequest {
  deviceId: string
  platform: string
  model: string
  manufacturer: string
  ipAddress: string
}

export const requestForNewDevice = (device: Omit<MappingRequest, 'ipAddress'>) =>
  microService.post<Pick<MappedDevice, 'isPending'>>('requestForNewDevice', { ...device, ...knownAddress() })

export const setPrimaryDevice = (deviceId: string) => microService.post('setPrimaryDevice', { deviceId })

/** A device as administrators see it. */
export interface DeviceDetails {
  DeviceID: string
  EmployeeName: string
  EmployeeCode: string
  Email: string
  /** Maker and model. */
  Type: string
  EmployeePhoto: string
  /** The limit of devices doesn't hold for it. */
  isException: boolean
}

export const getDeviceDetails = (search: string, onlyExceptions: boolean) =>
  microService.get<DeviceDetails[]>(
    'getDeviceDetails',
    {
      search,
      forAllUser: true,
      PageIndex: 1,
      PageSize: 100,
      ...(onlyExceptions && { onlyExceptions }),
    },
    { quiet: true },
  )

export const releaseDevices = (
  devices: Pick<DeviceDetails, 'DeviceID' | 'EmployeeCode'>[],
) => microService.post('releaseDevices', { devices, ...knownAddress() })

export const addDeviceInException = (device: Pick<DeviceDetails, 'DeviceID' | 'EmployeeCode'>) =>
  microService.post('addDeviceInException', device)

export const saveDeviceConfiguration = (limits: { maxDeviceLimit: number; autoApproveDevice: number }) =>
  microService.post('saveDeviceConfiguration', limits)

/** A device on which the user is signed in, or which gets their notifications. */
export interface ActiveDevice {
  id: string
  model: string
  platform: string
  lastActive: string
  /** The device in hand. */
  isCurrent: boolean
}

export const getRegisterDeviceForNotification = () =>
  microService.get<ActiveDevice[] | null>('getRegisterDeviceForNotification', undefined, { timeout: 30_000 })

export const deactivateDeviceForPushNotification = (id: string) =>
  microService.post('deactivateDeviceForPushNotification', { id })

export const getActiveSessions = () =>
  microService.post<ActiveDevice[] | null>('getActiveSessions', { authToken: user?.authToken })

export const logoutSession = (id: string) => microService.post('logoutSession', { id })
