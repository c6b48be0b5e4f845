import { now } from '#base/clock'
import { getDateTime } from '#base/dates'
import { getCompanyCode, getEmployeeCode } from '#base/identity'
import { after } from '#base/scope'
import { settings } from '#base/settings'
import { sessionVars } from '#base/vars'
import { communication } from '#server/communication'
import { getDeviceInformation, getDeviceInformationOS } from './information'
import { readIpInformation } from './ipAddress'

/** An event of the app's own logger. */
interface LoggedEvent {
  Event: string
  EventCategory: string
  EventLabel: string
  /** The address that was opened. */
  apiUrl?: string
}

/** An event of the web analytics. */
interface TrackedEvent {
  category: string
  action: string
  label: string
  value: 1
  tag: 'MobileApp'
}

/** Events never stop or disturb the app: what fails is left out. */
const send = (key: string, body: LoggedEvent | TrackedEvent) =>
  communication({ base: '_mService', key, body, outlivesLogin: true, isPassive: true }).catch(() => {})

export const loggerAnalyticsAPICall = (event: LoggedEvent) => send('loggerAnalytics', event)

export const track = (category: string, action: string, label: string) =>
  send('webAnalytics', { category, action, label, value: 1, tag: 'MobileApp' })

/** Tells which page, or which part of one, the user sees. What the page itself asks for goes first. */
export const trackView = (title: string, page = sessionVars.currentPage ?? '') =>
  after(500, () => track(page, title, 'Mobile'))

/** Sends one event on both ways. */
export function logEvent(category: string, action: string, label: string) {
  track(category, action, label)
  loggerAnalyticsAPICall({ Event: category, EventCategory: action, EventLabel: label })
}

/** The server's date and time, as events name them. */
function getGoogleAnalyticsDateTime() {
  const { date, time } = getDateTime(now(), {
    date: true,
    time: true,
    dateFormat: 'yy-mm-dd',
    fulltime: true,
  })
  return { date, time }
}

const version = () => settings.application_version

/** Who and what an event is about; some events write the dash without a blank before it. */
export function whoAndWhen(dash: ' -' | '-' = ' -') {
  const { date, time } = getGoogleAnalyticsDateTime()
  return `emp_code${dash} ${getEmployeeCode()} in company_code${dash} ${getCompanyCode()} device_type: ${getDeviceInformationOS()} application version: ${version()} date: ${date} time: ${time}`
}

/** The user and the phone, as the punch's events name them. */
export async function whoAndPhone() {
  const { platform, version: system, manufacturer, model } = await getDeviceInformation()
  return `${getCompanyCode()}_eCode_${getEmployeeCode()}_platform_${platform}_version_${system}_manufacturer_${manufacturer}_model_${model}_appVersion_${version()}`
}

/** Tells that a dialog was opened, by whom and on which phone. */
export const trackInitialized = async (category: string) =>
  track(category, 'INITIALIZED', `Employee Details${await whoAndPhone()}`)

/** The device, the user and the time. */
export async function deviceAndUser() {
  const about = whoAndWhen()
  const { deviceuuid, manufacturer, model } = await getDeviceInformation()
  const device = settings.isDeviceReady
    ? `${deviceuuid} || device-manufacturer - ${manufacturer}${model}`
    : `${deviceuuid}${Date.now()} || device-manufacturer - NA`
  return `device id - ${device} and ${about}`
}

/** An event of a feature, which names the device, the user and the time by itself. */
export async function sendGoogleAnalytics(eventCategory = '', eventAction = '', eventLabel = '') {
  await track(
    eventCategory || 'EventCategoryNA',
    eventAction || 'eventActionNA',
    `${eventLabel || 'eventLabelNA'} ${await deviceAndUser()}`,
  )
}

/** Tells that the digital identity card was opened from its banner, or that its notice was read. */
export function updateKelvoLaunchGA(source?: 'acknowledged') {
  const isRead = source === 'acknowledged'
  const action = isRead ? 'KelvoIDAcknowledged' : 'KelvoIDLaunchFromBanner'
  const label = `${isRead ? 'KelvoIDAcknowledged' : 'KelvoLaunchBanner'} ${whoAndWhen()}`
  loggerAnalyticsAPICall({ Event: 'KelvoID', EventCategory: action, EventLabel: label })
  return sendGoogleAnalytics('KelvoID', action, label)
}

/** Reports the user's country when it has changed. */
export async function getUserCountryAnalytics() {
  const found = await readIpInformation().catch(() => undefined)
  const [company, employee] = [getCompanyCode(), getEmployeeCode()]
  if (!found?.country || !company || !employee) return
  const key = `ga_country_${company.toLowerCase()}_${employee}`
  if (localStorage.getItem(key) === found.country) return
  try {
    localStorage.setItem(key, found.country)
  } catch {
    // A device without any room reports it at each login.
  }
  logEvent(
    'CountryTracking',
    found.country,
    `This emp_code- ${employee} in company_code- ${company} device_type: ${getDeviceInformationOS()} application version: ${version()} country_name: ${found.country} city_name:${found.city} ip_address:${found.ip}`,
  )
}
