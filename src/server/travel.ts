import { getCompanyCode, getEmployeeCode } from '#base/identity'
import { settings } from '#base/settings'
import { user } from '#base/user'
import { sessionVars } from '#base/vars'
import { apisController } from './addresses'
import type { Call } from './communication'
import type { Reader } from './read'
import { type Asked, otherService, type Request } from './servers'

declare global {
  interface SessionVars {
    /** The travel server of the company. */
    currentTravelClient: '_travel' | '_clientuat'
  }
  interface Settings {
    /** All travel calls go to the server on which the app itself is tested. */
    switchTravelServer: boolean
  }
}

/** Chooses the travel server by the company; it stays until it is chosen again. */
export function chooseTravelServer({ hasTrialServer = true } = {}) {
  const company = getCompanyCode().toLowerCase()
  sessionVars.currentTravelClient = hasTrialServer && company.includes('uat') ? '_clientuat' : '_travel'
  settings.switchTravelServer = company === 'qadb'
}

/** Some requests have paths of their own on the server on which the app is tested, misspelt as they are there. */
const testPaths: Record<string, string | undefined> = {
  getAutoCompleteSpecificData: '/TravelAndExpense//Route/TravelDeskWebAPI/GetAutoCompleteSpecficData',
  getAccomodationsAvailable: '/TravelAndExpense//Route/TravelDeskWebAPI/GetAccomodationsAvailable',
  cancelTravelRequest: '/TravelAndExpense//Route/TravelDeskWebAPI/SaveCancelDetails',
  closeTRF: '/TravelAndExpense//Route/TravelDeskWebAPI/SaveEditFromNotifications',
  downloadTravelPDF: '//TravelAndExpense/route/TravelDeskWebAPI/DownloadTravelDetailsIntoPDF',
  uploadBulkFiles: '//TravelAndExpense/MyTravelHistory/UploadBulkFiles',
}

/** Where a request goes on the chosen server. */
export function travelTarget(key: string) {
  if (!settings.switchTravelServer) return { base: sessionVars.currentTravelClient ?? '_travel' } as const
  const path = testPaths[key]
  const address = path && apisController.base('_travelTest').replace(/\/$/, '') + path
  return { base: '_travelTest', address } as const
}

/** Who asks, as the travel service wants it in a body. */
export const travelSender = () => ({
  AuthToken: user?.authToken ?? '',
  SignUpID: user?.signUpID ?? '',
  SubscriptionName: getCompanyCode(),
  EmployeeCode: getEmployeeCode(),
})

/** Asks the chosen travel server; `refusal` finds what a reply refuses, and why. */
export const askTravelServer: Request<Partial<Call>, Asked & { refusal?: Reader<string | undefined> }> = (
  key,
  call,
  reader,
  { refusal, ...asked } = {},
) => {
  const { base, address } = travelTarget(key)
  return otherService(base, undefined, refusal)(key, { ...call, address }, reader, asked)
}
