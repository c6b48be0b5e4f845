import deployment from '#deployment'
import { apisController } from '#server/addresses'
import { list, type Read, record, text, yes } from '#server/read'
import { microService } from '#server/servers'
import { getCompanyCode } from '#session/identity'
import { session } from '#session/vars'

const latest = record({ latestVersion: text, isMandatory: yes })
export type LatestVersion = Read<typeof latest>

/** Test servers know no versions: another one is asked there. */
export const getApplicationLatestVersion = () => {
  const address = apisController.address('_mService', 'getApplicationLatestVersion', {
    appId: deployment.appID,
    osId: session.device.android ? 1 : 2,
    subscriptionName: getCompanyCode() || undefined,
  })
  const base = apisController.base('_mService')
  return microService.get('getApplicationLatestVersion', undefined, latest, {
    quiet: true,
    timeout: 10_000,
    address: /-uat|-qa/.test(base) ? address.replace(base, deployment.versionServer) : address,
  })
}

const news = record({ title: text, description: text })
export type News = Read<typeof news>

export const getLaunchDetails = (version: string) =>
  microService.get('getAppLaunchDetails', { appId: deployment.appID, version }, list(news), {
    zeroIsNone: true,
  })
