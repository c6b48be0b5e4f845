import { getEmployeeCode } from '#base/identity'
import { settings } from '#base/settings'
import { user } from '#base/user'
import { sessionVars } from '#base/vars'
import deployment from '#deployment'
import { apisController } from './addresses'
import type { Id } from './read'

declare global {
  interface SessionVars {
    /** The login at the performance-management service. */
    pmsAuthenticationDetails: { TokenId: string; EmployeeId?: Id }
    /** Somebody who checks identity cards without being an employee. */
    scannerUserDetails: ScannerUser
  }
  interface ScannerUser {
    refreshToken?: string
    mServiceToken?: string
  }
}

const json = { Accept: 'application/json', 'Content-Type': 'application/json' }
const bearer = (token?: string): Record<string, string> => (token ? { Authorization: `Bearer ${token}` } : {})

/** The headers that each kind of server expects. */
export const headersFor = {
  setMicroServiceHeader: (address: string) => ({
    ...bearer(user?.mServiceJWT),
    ...json,
    ...(address.includes('mservices') ? { TransSource: 'Mobile' } : {}),
  }),

  /** Forms set no content type: the browser writes the boundary into it. */
  setMicroServiceHeaderFormData: () => ({ ...bearer(user?.mServiceJWT), Accept: 'application/json' }),

  /** For services outside the suite, which get no token. */
  setHeaderForNonKelvoAPIs: () => ({ Accept: 'application/json' }),

  /** The web portal. It also names a `Referer`, which no page may set. */
  setHeaderOfAjaxCall: () => ({ ...json, 'Accept-Language': 'en-US' }),

  setMicroServiceHeaderNonEmployee: () => ({
    ...bearer(sessionVars.scannerUserDetails?.mServiceToken),
    ...json,
  }),

  /** The performance-management service, and some requests to the core web service. */
  async SETCOMMONREQUESTHEADER() {
    const headers: Record<string, string> = { ...json, 'Accept-Language': 'en-US' }
    if (!user?.authToken) return headers
    const { authToken, signUpID } = user
    const { encryptPassword } = await import('./crypto')
    const { password, syncValue } = encryptPassword(
      JSON.stringify({ Token: authToken, SubscriptionId: signUpID }),
    )
    headers.NewAuthorization = password!
    headers.Syncval = syncValue!
    const tokenId = sessionVars.pmsAuthenticationDetails?.TokenId
    if (tokenId)
      headers.Authorization = `apikey:${deployment.keys.pmsApiKey},tokenid:${tokenId},usertokenid:${authToken},employeecode:${getEmployeeCode()}`
    return headers
  },
}

export type HeaderSetter = keyof typeof headersFor

function isOfLearning(address: string) {
  const base = apisController.base('_lms')
  return !!base && address.startsWith(base)
}

/** Whether the core web service wants what is posted to an address signed: it does for its versioned paths. */
export const isSigned = (address: string) =>
  !!settings.sshMapOn &&
  /\/(2015|mobilev20|mobilev21)\//.test(address) &&
  !/\/mobilev10|\/Auth\/Login|\/EmployeeProfile\/updateEmployeeProfilePhoto/.test(address) &&
  !isOfLearning(address)
