import { getCompanyCode, getEmployeeCode } from '#session/identity'
import { settings } from '#session/settings'
import { user } from '#session/user'
import { sessionVars } from '#session/vars'
import type { Reader } from './read'
import { type Asked, otherService } from './servers'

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
export function chooseTravelServer() {
  const company = getCompanyCode().toLowerCase()
  sessionVars.currentTravelClient = company.includes('uat') ? '_clientuat' : '_travel'
  settings.switchTravelServer = company === 'qadb'
}

/** Asks the chosen travel server about a travel request. */
export const askAboutTravel = <T>(
  key: string,
  TravelID: string | number,
  reader: Reader<T>,
  asked?: Asked,
) => {
  const base = settings.switchTravelServer ? '_travelTest' : (sessionVars.currentTravelClient ?? '_travel')
  const body = {
    AuthToken: user?.authToken ?? '',
    SignUpID: user?.signUpID ?? '',
    SubscriptionName: getCompanyCode(),
    EmployeeCode: getEmployeeCode(),
    TravelID,
  }
  return otherService(base)(key, { body }, reader, asked)
}
