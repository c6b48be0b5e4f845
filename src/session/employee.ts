import { reInitiatePushNotification } from '#device/phone'
import { insist } from '#server/insist'
import { coreService, microService } from '#server/servers'
import { getCompanyCode, getEmployeeCode } from './identity'
import { onceALogin } from './once'
import { pushId, updateNotificationPlayerID } from './push'
import { settings } from './settings'
import { user } from './user'
import { sessionVars } from './vars'

export interface EmployeeProfile {
  firstName?: string
  lastName?: string
  email?: string
  mobileNo?: string
  designation?: string
  employeePhoto?: string
}

/** A unit of the company's structure to which the employee belongs. */
export interface EmployeeAttribute {
  attributeTypeCode: string
  attributeTypeUnitDescription: string
}

export type ContactDetails = Record<string, string | null>

declare global {
  interface SessionVars {
    /** The employee's profile has come. */
    isEmployeeMasterSuccessfullyCalled: boolean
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

const quiet = { quiet: true } as const

/** The employee's profile; it brings the login's own record up to date. */
export const getEmployeeProfileData = onceALogin(async () => {
  const { data } = await microService.get<EmployeeProfile>('getEmployeeProfileData', undefined, quiet)
  const known = {
    FirstName: data.firstName,
    LastName: data.lastName,
    Email: data.email,
    MobileNo: data.mobileNo,
    Designation: data.designation,
    EmployeePhoto: data.employeePhoto,
  }
  Object.assign(user!, Object.fromEntries(Object.entries(known).filter(([, value]) => value)))
  sessionVars.isEmployeeMasterSuccessfullyCalled = true
})

/** What the employee may do; stands in for a profile that could not be had. */
const getEmployeeRoleMasterData = onceALogin(async () => {
  sessionVars.oas_enable = false
  const { Table1 } = await coreService.post<{ Table1?: { OASEnable?: 'Y' | 'N' }[] }>(
    settings.newMasterDataAPI ? 'getHeader' : 'getEmployeeRoleMaster',
    {},
    { quiet: true, timeout: 80_000 },
  )
  sessionVars.oas_enable = Table1?.[0]?.OASEnable !== 'N'
  sessionVars.isEmployeeMasterSuccessfullyCalled = true
})

/** Waits until the employee's own pages can open. */
export async function employeeReady() {
  let ask = getEmployeeProfileData
  const askNext = () => {
    const asked = ask()
    ask = getEmployeeRoleMasterData
    return asked
  }
  if (!sessionVars.isEmployeeMasterSuccessfullyCalled)
    await insist(askNext, 'Unable to fetch user profile data, please try again.')
}

const getEmployeeAttributeList = onceALogin(async () => {
  const { data } = await microService.get<EmployeeAttribute[]>(
    'employeeAttributeDetail',
    { AttributeId: 0 },
    quiet,
  )
  const unit = (code: string) =>
    data.find(({ attributeTypeCode }) => attributeTypeCode.toLowerCase() === code)
      ?.attributeTypeUnitDescription
  sessionVars.companyName = unit('company')
  sessionVars.designation = unit('designation')
})

/** The contact details in the employee's own "about me". */
const getContactDetailsBySectionId = onceALogin(async () => {
  const { data } = await microService.post<{ modelDetails?: ContactDetails[] } | ContactDetails[]>(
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
    quiet,
  )
  const details = Array.isArray(data) ? data[0] : data?.modelDetails?.[0]
  if (details) user!.empContactDetails = details
})

/** The number of the rules that apply to the employee in a module; 0 where there are none. */
export async function attributeCombination(
  ModuleCode: string,
  SubModuleCode: string,
  ActionCode: string | number = '',
  ReasonCode: string | number = '',
) {
  const { data } = await microService.get<{ combinationId?: number } | null>(
    'attributeCombination',
    { ModuleCode, SubModuleCode, ActionCode, ReasonCode },
    quiet,
  )
  return data?.combinationId ?? 0
}

const getHelpDeskRules = onceALogin(async () => {
  sessionVars.combinationId = await attributeCombination('Widget', 'HD')
})

/** Tells the servers to which phone the employee's notices go. */
const registerPhone = onceALogin(async () => {
  const PlayerID = pushId()
  if (!PlayerID) return
  if (PlayerID === 'undefined') return reInitiatePushNotification()
  if (!settings.isDeviceReady || !settings.isSelvaneCustomer) {
    await updateNotificationPlayerID(PlayerID, true)
    return
  }
  const Token = user?.authToken ?? ''
  await coreService.post(
    'updatePushNotificationPlayerId',
    { Token, PushNotificationStatus: 'true', PlayerID, CompanyCode: getCompanyCode() },
    { quiet: true, anyCode: true },
  )
})

/** Asks, side by side, for what features need to know of the employee. What fails is asked again the next time. */
export function readEmployee() {
  const wanted = [
    getEmployeeProfileData,
    getEmployeeAttributeList,
    getContactDetailsBySectionId,
    registerPhone,
  ]
  if (sessionVars.pageNavigationObject?.Helpdesk === 'Y') wanted.push(getHelpDeskRules)
  if (settings.isSelvaneCustomer) wanted.push(getEmployeeRoleMasterData)
  return Promise.allSettled(wanted.map(ask => ask()))
}
