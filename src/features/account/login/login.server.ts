import { getDeviceInformation } from '#device/information'
import { loading } from '#frame/loader'
import '#server/lostAnswer'
import { encryptText } from '#server/crypto'
import { coreReply, first, map, outcome, type Read, record, text, unread } from '#server/read'
import { coreService, microService } from '#server/servers'
import { loginReply } from '#session/loginReply'
import { digitalCard } from '../identity/identity.server'

/** Where the login comes from; left out where the company doesn't ask for it. */
export interface LoginPlace {
  Latitude?: number
  Longitude?: number
  Location?: string
}

/** What goes with every way to sign in. */
export interface LoginAttempt extends LoginPlace {
  /** 2 where the user confirmed to go on. */
  Confirmed?: 2
}

/** Nothing repeats a login by itself: each needs a new answer of the captcha service. */
const asLogin = { quiet: true, anyCode: true, timeout: 30_000 } as const

/** For a reply that only has something to tell the user. */
const told = coreReply({})

export interface LoginRequest extends LoginAttempt {
  Empcode: string
  TokenValue: string
  /** The password, encrypted, and its key. */
  Password?: string
  SyncValue?: string
  /** The captcha service's answer; each is sent once. */
  CapRes?: string
  /** Asks for the token that signs the user in again. */
  KeepSignedIn?: 'Y'
  Source: 'mobile'
}

export const login = (request: LoginRequest) => coreService.post('login', request, loginReply, asLogin)

/** Signs in as another employee, with one's own password. */
export const proxyLogin = (request: LoginRequest & { ProxyEmpCode: string }) =>
  coreService.post('proxyLogin', request, loginReply, asLogin)

/** Says which phone asks, and for whom: one phone may be shared, and every browser has the same id. */
async function seal(SubscriptionName: string, EmployeeCode: string, more: object) {
  const { deviceuuid, manufacturer, platform } = await getDeviceInformation().finally(loading())
  const members = {
    SubscriptionName,
    EmployeeCode,
    DeviceId: deviceuuid,
    DeviceManufacturerName: manufacturer,
    DeviceOS: platform,
    ...more,
    TokenRequest: 'Y',
    Source: 'mobile',
  }
  return encryptText(JSON.stringify(members).slice(1, -1))
}

export const loginWithQP = async (
  company: string,
  employee: string,
  more: LoginAttempt & { QuickPin: string },
) => coreService.post('loginWithQP', await seal(company, employee, more), loginReply, asLogin)

export const bfTokenLogin = async (
  company: string,
  employee: string,
  more: LoginAttempt & { BFToken: string },
) => coreService.post('bfTokenLogin', await seal(company, employee, more), loginReply, asLogin)

/** The digital identity card of the phone's bound user. */
export const generateDigitalIdWithQP = async (
  company: string,
  employee: string,
  more: LoginPlace & { QuickPin: string },
) =>
  coreService.post(
    'generateDigitalIdWithQP',
    await seal(company, employee, more),
    coreReply({ Response: digitalCard }),
    { anyCode: true },
  )

/** Answers the login that waits for the one-time password; `TokenValue` names it. */
export function confirmLoginOTP(TokenValue: string, typed: string) {
  const { input: otp, syncVal } = encryptText(typed)
  return coreService.post('confirmLoginOTP', { TokenValue, otp, syncVal }, loginReply, { anyCode: true })
}

export const resendOTP = (TokenValue: string) =>
  coreService.post('resendOTP', { TokenValue }, told, { anyCode: true })

/** Sends the company code to an employee's e-mail address or mobile number. */
export const retrieveCompanyCode = (EmailOrMobile: string) =>
  coreService.post(
    'retrieveCompanyCode',
    { EmailOrMobile },
    map(told, ({ Message }) => Message),
  )

/** What proves who asks: the password, or the token of the login. */
export type PinProof = { Password: string } | { Token: string }

/** Binds the phone to an employee with a PIN of their own. Gives their names; code 3 asks for a one-time password. */
export const saveQuickPin = async (
  company: string,
  employee: string,
  more: PinProof & { QuickPin: string },
) =>
  coreService.post('saveQuickPin', await seal(company, employee, more), loginReply, {
    anyCode: true,
  })

/** How an employee can be told a one-time password, shortened for the eyes of others. */
const resetDetails = record({ MobileNo: text, Email: text })
export type ResetDetails = Read<typeof resetDetails>

/** Who chooses a new password, as typed on the login screen. */
export interface ResetUser {
  SubscriptionName: string
  EmployeeCode: string
}

/** Asks for an employee's reset details; a mobile number or an e-mail address shows that they are known. */
export const getResetDetails = (request: ResetUser & { EmailOrMobile: string }) =>
  coreService.post('getResetDetails', request, coreReply({ Response: first(first(resetDetails)) }), {
    anyCode: true,
  })

export interface ResetOtpRequest extends ResetUser {
  Channel: 'mobile' | 'email'
  /** These prove who asks; dates are "yy/mm/dd". */
  JoiningDate?: string
  BirthDate?: string
}

export const sendResetOTP = (request: ResetOtpRequest) => coreService.post('sendResetOTP', request, told)

const withNewPassword = {
  advice: 'Your new password may already work. Try it when you sign in next time.',
}

/** The new password goes out with the one-time password that allows it. */
export function resetPassword(
  { SubscriptionName, EmployeeCode }: ResetUser,
  typed: { otp: string; password: string },
) {
  const { input: otp, syncVal } = encryptText(typed.otp)
  const { input: Password } = encryptText(typed.password, syncVal)
  return coreService.post(
    'resetPassword',
    { SubscriptionName, EmployeeCode, otp, Password, syncVal },
    unread,
    withNewPassword,
  )
}

/** Whose login is to be unlocked. */
export interface UnlockUser {
  employeeCode: string
  companyCode: string
}

/** Gives where the one-time password went. */
export const sendUnlockOTP = ({ companyCode, employeeCode }: UnlockUser, birthDate: string) =>
  microService.post('sendUnlockOTP', { subscriptionName: companyCode, employeeCode, birthDate }, text)

/** A right one-time password unlocks the login. */
export const verifyResetPasswordOTP = ({ companyCode, employeeCode }: UnlockUser, otp: string) =>
  microService.post('verifyResetPasswordOTP', { subscriptionName: companyCode, employeeCode, otp }, outcome, {
    anyCode: true,
  })

export function changePassword(Token: string, old: string, password: string) {
  const { input: OldPassword, syncVal: SyncValue } = encryptText(old)
  const { input: NewPassword } = encryptText(password, SyncValue)
  return coreService.post(
    'changePassword',
    { Token, OldPassword, NewPassword, SyncValue },
    unread,
    withNewPassword,
  )
}
