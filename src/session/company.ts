import { setProductionServer } from '#base/settings'
import { readStored, writeStored } from '#base/store'
import { user } from '#base/user'
import { sessionVars } from '#base/vars'
import { setAllowedWithCredentialsURLs } from '#server/addresses'
import { RequestError } from '#server/errors'
import { count, first, number, optional, type Read, record, reply, text, yes } from '#server/read'
import { microService } from '#server/servers'

/** What a company switches on or off in the app; an absent switch is off. */
const configuration = record({
  /** 0: no location. 1: needed at login and punch. 2: asked for. 3: needed at punch. */
  forceGeoLocation: count,
  selfieWithPunchIn: yes,
  facePunchinOutAllowed: yes,
  /** Where it is absent, the home page's punch stays as it is. */
  isPunchIn: optional(yes),
  tagCode: text,
  themeConfiguration: yes,
  isAdAzureSSOEnabled: yes,
  adAzureSSOURI: text,
  isSAMLSSOEnabled: yes,
  samlssouri: text,
  isFingerPrintConfiguration: yes,
  maxDeviceLimit: number,
  autoApproveDevice: number,
  dynamicPointingApis: text,
  enableCowin: yes,
  enableRNRNomination: yes,
  advantageClubEnabled: yes,
})
export type CompanyConfiguration = Partial<Read<typeof configuration>>

declare global {
  interface SessionVars {
    SelvaneRemGeoConfig: CompanyConfiguration
  }
}

const getAppConfiguration = (SubscriptionName: string) =>
  microService.get('getAppConfiguration', { SubscriptionName }, reply(first(configuration)), {
    quiet: true,
    anyCode: true,
  })

/** How the servers say that they have no such company. */
export const isUnknownCompany = (error: unknown) =>
  error instanceof RequestError && error.responseText.includes('Sequence contains no elements')

/** The switches kept from the last session. */
export const keptConfiguration = () => readStored('SelvaneRemGeoConfig', first(configuration))

const knownConfiguration = () => sessionVars.SelvaneRemGeoConfig ?? keptConfiguration()

/** False until a company's switches have come for the first time. */
export const isCompanyKnown = () => !!knownConfiguration()

/** The company's switches: those of this session, else those of the last one. */
export const companyConfiguration = (): CompanyConfiguration => knownConfiguration() ?? {}

let wanted = ''
/** The company whose switches are in force; none after a start, when those of the user's own company are. */
let held = ''
let readAt = 0
const underWay = new Map<string, ReturnType<typeof getAppConfiguration>>()

/** After a login the menu and the punch button want the switches at the same moment. */
function askOnce(company: string) {
  const answer = underWay.get(company) ?? getAppConfiguration(company).finally(() => underWay.delete(company))
  underWay.set(company, answer)
  return answer
}

/** Reads a company's switches anew and puts them in force. An answer for a company left meanwhile is dropped. */
export async function readCompanyConfiguration(company: string) {
  wanted = company.toUpperCase()
  const asked = wanted
  const reading = askOnce(asked)
  // Its servers are known by its code alone.
  setProductionServer(asked)
  const { code, data: answer } = await reading
  if (asked !== wanted) return
  if (code !== 1 || !answer) {
    // A company without a record has nothing switched on.
    sessionVars.SelvaneRemGeoConfig ??= companyConfiguration()
    return
  }
  const before = (held ? held === asked : user) ? companyConfiguration() : {}
  const data = { ...answer, isPunchIn: answer.isPunchIn ?? before.isPunchIn }
  held = asked
  readAt = Date.now()
  sessionVars.SelvaneRemGeoConfig = data
  writeStored('SelvaneRemGeoConfig', data)
  setAllowedWithCredentialsURLs(data.dynamicPointingApis)
  if (data.tagCode) (await import('#device/mapsKey')).setAppKeys(data.tagCode)
  return data
}

/** For who only goes by the switches: those that were read within the last hour, as for the login, still hold. */
export async function refreshCompanyConfiguration(company: string) {
  const isFresh = held === company.toUpperCase() && Date.now() - readAt < 3_600_000
  return isFresh ? companyConfiguration() : readCompanyConfiguration(company)
}

/** Goes back to the settings that hold while no company is chosen. */
export function forgetCompanyConfiguration() {
  wanted = ''
  readAt = 0
  sessionVars.SelvaneRemGeoConfig = undefined
  writeStored('SelvaneRemGeoConfig', undefined)
  setProductionServer('')
}
