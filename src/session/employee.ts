import { getCompanyCode, getEmployeeCode } from '#base/identity'
import { onceALogin, onceAVisit } from '#base/once'
import { settings } from '#base/settings'
import { textMessages } from '#base/texts'
import { user } from '#base/user'
import { sessionVars } from '#base/vars'
import { isRefusal, RequestError } from '#server/errors'
import { insist } from '#server/insist'
import {
  asIs,
  count,
  dictionary,
  first,
  inside,
  list,
  map,
  optional,
  type Read,
  record,
  text,
  unread,
} from '#server/read'
import { day } from '#server/readDates'
import { coreService, microService, orNone, quiet } from '#server/servers'
import { pushId, reInitiatePushNotification, updateNotificationPlayerID } from './push'

const employeeProfile = record({
  firstName: text,
  middleName: text,
  lastName: text,
  recordDateOfBirth: day('YYYY-MM-DD'),
  gender: text,
  email: text,
  mobileNo: text,
  designation: text,
  location: text,
  employeePhoto: text,
  roles: record({ roleDescriptions: optional(list(text)) }),
})
export type EmployeeProfile = Read<typeof employeeProfile>

/** A unit of the company's structure to which the employee belongs. */
const employeeAttribute = record({ attributeTypeCode: text, attributeTypeUnitDescription: text })
export type EmployeeAttribute = Read<typeof employeeAttribute>

/** The company names the fields. */
const contactDetails = dictionary(text)
type ContactDetails = Read<typeof contactDetails>

declare global {
  interface SessionVars {
    /** The employee's profile has come. */
    isEmployeeMasterSuccessfullyCalled: boolean
    employeeInfo: Pick<EmployeeProfile, 'roles'>
    companyName: string
    designation: string
    /** The number of the help desk's rules for this employee; 0 where there are none. */
    combinationId: number
    /** False: the attendance sheet is not offered. */
    oas_enable: boolean
  }
  interface User {
    empContactDetails?: ContactDetails
  }
  interface Settings {
    /** Asks for the newer role data. */
    newMasterDataAPI: boolean
  }
}

/** The employee's profile; it brings the login's own record up to date. */
export async function readEmployeeProfile() {
  const data = await microService.get('getEmployeeProfileData', undefined, employeeProfile, quiet)
  const known = {
    FirstName: data.firstName,
    LastName: data.lastName,
    Email: data.email,
    MobileNo: data.mobileNo,
    Designation: data.designation,
    Location: data.location,
    EmployeePhoto: data.employeePhoto,
  }
  Object.assign(user!, Object.fromEntries(Object.entries(known).filter(([, value]) => value)))
  sessionVars.employeeInfo = { roles: data.roles }
  sessionVars.isEmployeeMasterSuccessfullyCalled = true
  return data
}

/** A transfer may have taken the employee elsewhere meanwhile. */
export const getEmployeeProfileData = onceAVisit(readEmployeeProfile)

/** What the employee may do; stands in for a profile that could not be had. */
const getEmployeeRoleMasterData = onceALogin(async () => {
  sessionVars.oas_enable = false
  const { Table1 } = await coreService.post(
    settings.newMasterDataAPI ? 'getHeader' : 'getEmployeeRoleMaster',
    {},
    record({ Table1: first(record({ OASEnable: text })) }),
    { quiet: true, timeout: 80_000 },
  )
  sessionVars.oas_enable = Table1?.OASEnable !== 'N'
  sessionVars.isEmployeeMasterSuccessfullyCalled = true
})

/** Without an answer the attendance sheet isn't offered: unless the network is away the user is told, and can ask again. */
const readSheetRole = () =>
  navigator.onLine
    ? insist(getEmployeeRoleMasterData, textMessages.messages.fetchProfileData, { loader: false })
    : getEmployeeRoleMasterData()

/** Waits until the employee's own pages can open. */
export async function employeeReady() {
  // The server's no isn't the last word: the next try asks for what stands in.
  const failed = (error: unknown) => {
    throw isRefusal(error) ? new RequestError('') : error
  }
  let ask: () => Promise<unknown> = () => getEmployeeProfileData().catch(failed)
  const askNext = () => {
    const asked = ask()
    ask = getEmployeeRoleMasterData
    return asked
  }
  if (!sessionVars.isEmployeeMasterSuccessfullyCalled)
    await insist(askNext, 'Unable to fetch user profile data, please try again.')
}

async function getEmployeeAttributeList() {
  if (sessionVars.companyName || sessionVars.designation) return
  const units = await microService.get(
    'employeeAttributeDetail',
    { AttributeId: 0 },
    list(employeeAttribute),
    orNone,
  )
  const unit = (code: string) =>
    units.find(({ attributeTypeCode }) => attributeTypeCode.toLowerCase() === code)
      ?.attributeTypeUnitDescription
  sessionVars.companyName = unit('company')
  sessionVars.designation = unit('designation')
}

/** The rows come by themselves, or under `modelDetails`. */
const ownContact = map(asIs, data =>
  first(contactDetails)(Array.isArray(data) ? data : record({ modelDetails: asIs })(data).modelDetails),
)

/** The contact details in the employee's own "about me". */
async function getContactDetailsBySectionId() {
  const details = await microService.post(
    'getAboutMeDetails',
    {
      SignUpId: user?.signUpID ?? '',
      subscriptionName: user?.mServiceJWTParse?.SubscriptionName ?? getCompanyCode(),
      employeeCode: getEmployeeCode(),
      tabId: '1',
      sectionId: 115,
      myTeamCode: 'N',
      myTeam: 'N',
    },
    ownContact,
    orNone,
  )
  if (details) user!.empContactDetails = details
}

/** The number of the rules that apply to the employee in a module; 0 where there are none. */
export const attributeCombination = (
  ModuleCode: string,
  SubModuleCode: string,
  ActionCode: string | number = '',
  ReasonCode: string | number = '',
) =>
  microService.get(
    'attributeCombination',
    { ModuleCode, SubModuleCode, ActionCode, ReasonCode },
    inside('combinationId', count),
    orNone,
  )

/** The number of the help desk's rules for the employee; 0 for one who isn't offered it. */
export async function getHelpDeskRules() {
  if (sessionVars.pageNavigationObject?.Helpdesk !== 'Y') return 0
  sessionVars.combinationId = await attributeCombination('Widget', 'HD')
  return sessionVars.combinationId
}

/** The maker's own servers are told once in a login. */
const updatePushNotificationPlayerId = onceALogin((PlayerID: string) =>
  coreService.post(
    'updatePushNotificationPlayerId',
    { Token: user?.authToken ?? '', PushNotificationStatus: 'true', PlayerID, CompanyCode: getCompanyCode() },
    unread,
    { quiet: true, anyCode: true },
  ),
)

/** Tells the servers to which phone the employee's notices go. */
async function registerPhone() {
  const id = pushId()
  if (!id) return
  if (id === 'undefined') await reInitiatePushNotification()
  else if (settings.isDeviceReady && settings.isSelvaneCustomer) await updatePushNotificationPlayerId(id)
  else await updateNotificationPlayerID(id, true)
}

/** Asks, side by side, for what features need to know of the employee, at each visit of home. */
export function readEmployee() {
  const wanted = [
    getEmployeeProfileData,
    getEmployeeAttributeList,
    getContactDetailsBySectionId,
    registerPhone,
    getHelpDeskRules,
  ]
  if (settings.isSelvaneCustomer) wanted.push(readSheetRole)
  return Promise.allSettled(wanted.map(ask => ask()))
}
