/*
 * Builds the ways to punch for somebody who isn't logged in, by password or by quick PIN. Both
 * supply a function that identifies the person and their own way of sending; the shared part adds
 * storing the selfie and watching for the punch. The person is identified anew at each of these
 * steps, as no session does it for them.
 */
import { now } from '#base/clock'
import { pause } from '#base/scope'
import { settings } from '#base/settings'
import { getDeviceInformation } from '#device/information'
import { getIpCurrentIpAddress } from '#device/ipAddress'
import { triggerBaseSurvey } from '#features/company/outside/survey'
import type { PunchWay } from './punch'
import {
  asMembers,
  encryptFields,
  lastPunchOnLogin,
  mobilePunchInOut,
  type PasswordFields,
  type Punch,
  quickPinPunchOut,
  uploadSelfie,
} from './punch.server'

/** Names the person to the server at each step before there is a login. */
const asPerson = (
  identify: () => Promise<Record<string, string>>,
  key: 'uploadSelfieOnLogin' | 'uploadSelfieOnQuickPin',
  more: Pick<PunchWay, 'send' | 'survey'>,
): PunchWay => ({
  ...more,
  async storeSelfie(form) {
    // The identity travels encrypted inside the selfie's own form, so both fields must be set
    // before the upload.
    const { input, syncVal } = encryptFields(await identify())
    form.set('Input', input)
    form.set('SyncVal', syncVal)
    return uploadSelfie(key, form)
  },
  async watch(type) {
    // The window opens two minutes before the watch begins. A watch begun at 10:00:30 accepts a
    // punch told as 10:00.
    const since = now() - 120_000
    return async () => {
      const last = await lastPunchOnLogin(await identify())
      // A last punch without a type counts as the one awaited; only a known, different type rules
      // it out.
      if (!last || (last.type ?? type) !== type) return false
      // A missing time becomes 0, which lies before the window and so never confirms the punch.
      const { time = 0, hasZone } = last
      // Some servers tell times to the minute.
      if (time > since && time < now() + 60_000) return true
      // Outside the window, a time with a zone is a clear no. Without a zone the time can't be
      // placed for certain, so the answer stays open as `undefined`.
      return hasZone ? false : undefined
    }
  },
})

export function byPassword(typed: PasswordFields) {
  const fields = {
    SubscriptionName: typed.companyCode,
    EmployeeCode: typed.employeeCode,
    Password: typed.password,
  }
  return asPerson(async () => fields, 'uploadSelfieOnLogin', {
    survey: () => triggerBaseSurvey('passwordPunchInOut', asMembers(fields)),
    send: punch => mobilePunchInOut(punch, typed),
  })
}

/** No punch waits long for this. */
const ipAddress = () =>
  Promise.race([getIpCurrentIpAddress().then(({ ipAddress }) => ipAddress), pause(2000).then(() => '')])

interface PinFields {
  companyCode: string
  employeeCode: string
  quickPin: string
}

export function byQuickPin({ companyCode, employeeCode, quickPin }: PinFields, onSent: () => void) {
  // The device is asked each time this runs, so the upload, the watch and the sending each gather
  // the fields for themselves.
  const identify = async () => {
    const { deviceuuid, manufacturer, platform } = await getDeviceInformation()
    return {
      SubscriptionName: companyCode,
      DeviceId: deviceuuid,
      DeviceManufacturerName: manufacturer,
      DeviceOS: platform,
      QuickPin: quickPin,
      // A phone's id names its employee; every browser has the same one.
      ...(settings.isDeviceReady ? {} : { EmployeeCode: employeeCode }),
    }
  }
  const send = async ({ latitude, longitude, formattedAddress, Type, selfiePath }: Punch) => {
    // Called before anything is awaited, so the caller hears of the attempt even if identifying or
    // sending fails later.
    onSent()
    // The address lookup gets two seconds at most, after which the punch goes out with an empty
    // `IpAddress`. `selfiePath` is left out altogether when there is none.
    return quickPinPunchOut({
      ...(await identify()),
      Latitude: String(latitude),
      Longitude: String(longitude),
      IpAddress: await ipAddress(),
      Location: formattedAddress,
      FormattedAddress: formattedAddress,
      TokenRequest: 'Y',
      Source: 'mobile',
      Type,
      ...(selfiePath ? { selfiePath } : {}),
    })
  }
  return asPerson(identify, 'uploadSelfieOnQuickPin', {
    survey: () => triggerBaseSurvey('quickPinPunchInOut'),
    send,
  })
}
