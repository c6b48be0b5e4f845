import { getDeviceInformation } from '#device/information'
import { coreService } from '#server/servers'
import { getCompanyCode, getEmployeeCode } from '#session/identity'
import { user } from '#session/user'

/** A phone on which the employee signs in with a PIN. */
export interface BoundDevice {
  DeviceId: string
  DeviceManufacturerName: string
  DeviceOS: string
  /** YYYY-MM-DD hh:mm */
  BoundOn: string
}

const who = () => ({
  SubscriptionName: getCompanyCode(),
  EmpCode: getEmployeeCode(),
  Source: 'Mobile',
  Token: user?.authToken ?? '',
})

export const listBindDevices = (quiet: boolean) =>
  coreService.post<{ Table1?: BoundDevice[] }>('getBindDevices', who(), { quiet })

export interface BindingReply {
  Status: 'True' | 'False'
  /** The employee's M-PIN, encrypted, and its key. */
  Response?: { ResponseString: string; SyncValue: string }
}

export async function bindDeviceForBankUser() {
  const { deviceuuid, manufacturer, platform } = await getDeviceInformation()
  const isBrowser = deviceuuid === 'itsABrowser'
  return coreService.post<BindingReply>(
    'bindDeviceForBankUser',
    {
      ...who(),
      DeviceId: deviceuuid,
      DeviceOS: platform,
      DeviceManufacturerName: isBrowser ? 'itsABrowser' : manufacturer,
    },
    { anyCode: true },
  )
}

/** Gives the token with which a finger or a face signs in. */
export async function registerBFToken() {
  const { deviceuuid } = await getDeviceInformation()
  const { Table1 } = await coreService.post<{ Table1: { BFToken: string }[] }>('registerBFToken', { ...who(), DeviceId: deviceuuid })
  return Table1[0]!.BFToken
}
