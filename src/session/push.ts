import { getCompanyCode, getEmployeeCode } from '#base/identity'
import { settings } from '#base/settings'
import { user } from '#base/user'
import { sessionVars } from '#base/vars'
import deployment from '#deployment'
import { hardware } from '#device/hardware'
import { getDeviceInformation } from '#device/information'
import { unread } from '#server/read'
import { microService, quiet } from '#server/servers'
import { logoutApp } from './logout'

declare global {
  interface Settings {
    /** The installed version, as the version service counts. */
    applicationVersion: string
  }
}

/** The phone's id at the push service; there is none in a browser. To a proxy it says nothing: the phone isn't the employee's. */
export const pushId = () =>
  sessionVars.isProxyLogin ? undefined : (localStorage.getItem('Player_ID') ?? undefined)

export interface PushRegistration {
  playerId: string
  subscriptionName: string
  employeeCode: string
  /** False: this login gets no more notifications on this phone. */
  isActive: boolean
  authToken: string
}

/** Tells the suite to whom it sends what it pushes to this phone. */
export const updateNotificationPlayerID = (playerId: string, isActive: boolean) =>
  microService.post(
    'updateNotificationPlayerID',
    {
      playerId,
      subscriptionName: getCompanyCode(),
      employeeCode: getEmployeeCode(),
      isActive,
      authToken: user?.authToken ?? '',
    } satisfies PushRegistration,
    unread,
    { quiet: true, outlivesLogin: true },
  )

/** Sets up what the suite pushes to this phone. Where no push service is set up, Android would end the app. */
export const reInitiatePushNotification = () => {
  if (settings.isDeviceReady && deployment.pushAppId) hardware.registerForPush().catch(() => {})
}

/** Logs out, and sends this login's notifications here no more. */
export function disablePushNotificationForCurrentLogin() {
  const id = pushId()
  if (id) updateNotificationPlayerID(id, false).catch(() => {})
  logoutApp(true)
}

/** Describes the phone and its user to the push service, which can then address groups. */
export async function setPushUserTags() {
  const playerId = pushId()
  if (!settings.isDeviceReady || !playerId) return
  const { deviceuuid, isVirtual, manufacturer, model, platform, version } = await getDeviceInformation()
  const tags = {
    deviceID: deviceuuid,
    isVirtual,
    manufacturer,
    model,
    platform,
    osVersion: version,
    applicationVersion: settings.application_version,
    companyCode: getCompanyCode().toLowerCase() || undefined,
    employeeCode: getEmployeeCode() || undefined,
  }
  await microService.post('setPushUserTags', { playerId, tags }, unread, quiet).catch(() => {})
}
