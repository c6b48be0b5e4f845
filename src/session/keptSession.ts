import { setProductionServer } from '#base/settings'
import { remembered } from '#base/store'
import { user } from '#base/user'
import { sessionVars } from '#base/vars'
import { getDeviceInformation } from '#device/information'
import { readSecret, writeSecret } from '#device/secrets'
import { lastAPIHitTime } from '#server/communication'
import { encryptPassword } from '#server/crypto'
import { type Read, record, text } from '#server/read'
import { coreService } from '#server/servers'
import { byServerDate } from '#server/serverTime'
import { generateMicroServiceToken } from '#server/token'
import { isLoggedIn, loginReply } from './loginReply'
import { logoutBecause, sessionOver } from './logout'

/** What signs an employee in without a password. */
export const signInResult = record({ EmployeeCode: text, SubscriptionName: text, SAuthToken: text })
export type SignInResult = Read<typeof signInResult>

export interface KmsLoginRequest {
  EmployeeCode: string
  DeviceID: string
  SubscriptionName: string
  /** The token, encrypted, and its key. */
  SAuthToken: string
  SyncValKms: string
  Source: 'mobile'
  /** Asks for a new token. */
  TokenRequest: 'Y'
}

/** Signs in by a token: one that was kept, or one of the company's own sign-in page. */
export async function tokenLogin(
  key: 'kmsLogin' | 'checkKMSlogin',
  { EmployeeCode, SubscriptionName, SAuthToken }: SignInResult,
) {
  const DeviceID = (await getDeviceInformation()).deviceuuid
  const { password, syncValue } = encryptPassword(SAuthToken)
  const request: KmsLoginRequest = {
    EmployeeCode,
    DeviceID,
    SubscriptionName,
    SAuthToken: password!,
    SyncValKms: syncValue!,
    Source: 'mobile',
    TokenRequest: 'Y',
  }
  return coreService.post(key, request, loginReply, { anyCode: true, timeout: 30_000, quiet: true })
}

const marks = [
  'SelvaneKMSSAuthToekn',
  'SelvaneRememberCompanyCode',
  'SelvaneRememberEmployeeCode',
  'SelvaneUserLoginData',
]

/** Whether the user asked to stay signed in on this device. */
export const hasKeptLogin = () => marks.every(key => localStorage.getItem(key) !== null)

/** Shows the kept sign-in to the server; nothing where there is none or nobody answers. */
export const checkKMSlogin = () =>
  // One window after the other: each answer may bring another token.
  navigator.locks?.request('keptSignIn', showKeptSignIn) ?? showKeptSignIn()

async function showKeptSignIn() {
  if (!hasKeptLogin() || !navigator.onLine) return
  const SAuthToken = await readSecret('SelvaneKMSSAuthToekn')
  if (!SAuthToken) return
  const SubscriptionName = remembered('SelvaneRememberCompanyCode')
  setProductionServer(SubscriptionName.toUpperCase())
  const EmployeeCode = remembered('SelvaneRememberEmployeeCode')
  const reply = await byServerDate(() =>
    tokenLogin('checkKMSlogin', { EmployeeCode, SubscriptionName, SAuthToken }),
  ).catch(() => undefined)
  const renewed = reply?.kept?.SAuthToken
  // Who is in stays in, also where the device can't keep it.
  if (renewed) await writeSecret('SelvaneKMSSAuthToekn', renewed).catch(console.warn)
  return reply
}

/** Asks the server whether the kept sign-in still holds, and goes on with what it gives. */
async function checkDiZAuthTokenValid() {
  const asking = user
  const reply = await checkKMSlogin()
  if (!reply || user !== asking) return
  if (reply.Code !== 1) return logoutBecause(sessionOver)
  if (!isLoggedIn(reply)) return
  Object.assign(user!, reply.person)
  if (reply.offered) sessionVars.pageNavigationObject = reply.offered
  generateMicroServiceToken().catch(() => {})
}

/** Who chose to stay signed in gets a new session in place of one that is lost, and stays where they are. */
export const renewSession = () => (hasKeptLogin() ? checkDiZAuthTokenValid() : logoutBecause(sessionOver))

/** After a while without requests, a kept sign-in may have ended at the server. */
export function kmsSessionTimeCheck() {
  const { loginFromKMS, currentPage } = sessionVars
  if (!loginFromKMS || !currentPage || currentPage === 'userLogin') return
  if (lastAPIHitTime && Date.now() - lastAPIHitTime > 15_000) return checkDiZAuthTokenValid()
}
