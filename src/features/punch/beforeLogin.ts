/*
 * Builds the steps of a punch for somebody who has no login yet, either by password or by quick
 * pin. Both go through asPerson, which takes a function that names the person, the key for the
 * selfie upload and the way to send the punch. Storing a selfie and asking for the last punch each
 * call that function again, so no identity is kept between the steps.
 */
import { getDeviceInformation } from '../../device/information'
import { settings } from '../../session/settings'
import type { Way } from './punch'
import {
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
  send: Way['send'],
): Way => ({
  send,
  async storeSelfie(form) {
    // The person travels encrypted in two fields beside the picture. They are set on the caller's
    // own form, and set replaces, so a second try with the same form doesn't double them.
    const { input, syncVal } = encryptFields(await identify())
    form.set('Input', input)
    form.set('SyncVal', syncVal)
    return uploadSelfie(key, form)
  },
  async lastPunch() {
    const { data } = await lastPunchOnLogin(await identify())
    // The time becomes milliseconds, as in the way after login. Without data there is no last
    // punch, and the result is undefined.
    return data ? { type: data.Type, time: Date.parse(data.time) } : undefined
  },
})

export const byPassword = (typed: PasswordFields) =>
  asPerson(
    async () => ({
      SubscriptionName: typed.companyCode,
      EmployeeCode: typed.employeeCode,
      Password: typed.password,
    }),
    'uploadSelfieOnLogin',
    punch => mobilePunchInOut(punch, typed),
  )

interface PinFields {
  companyCode: string
  employeeCode: string
  quickPin: string
}

export function byQuickPin({ companyCode, employeeCode, quickPin }: PinFields) {
  // Asks for the device information at each call, which is why it is asynchronous and has to be
  // awaited before its fields are spread.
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
  // Coordinates go as text, so 18.5 becomes '18.5', and one address fills both Location and
  // FormattedAddress. The selfiePath key is left out altogether when there is no picture.
  const send = async ({ latitude, longitude, formattedAddress, Type, selfiePath }: Punch) =>
    quickPinPunchOut({
      ...(await identify()),
      Latitude: String(latitude),
      Longitude: String(longitude),
      IpAddress: '',
      Location: formattedAddress,
      FormattedAddress: formattedAddress,
      TokenRequest: 'Y',
      Source: 'mobile',
      Type,
      ...(selfiePath ? { selfiePath } : {}),
    })
  return asPerson(identify, 'uploadSelfieOnQuickPin', send)
}
