import deployment from '#deployment'
import { apisController } from '#server/addresses'
import { microService } from '#server/servers'
import { getCompanyCode } from '#session/identity'
import { session } from '#session/vars'

export interface LatestVersion {
  latestVersion: string
  isMandatory: boolean
}

/** Test servers know no versions: another one is asked there. */
export const getApplicationLatestVersion = () => {
  const address = apisController.address('_mService', 'getApplicationLatestVersion', {
    appId: deployment.appID,
    osId: session.device.android ? 1 : 2,
    subscriptionName: getCompanyCode() || undefined,
  })
  const base = apisController.base('_mService')
  return microService.get<LatestVersion>('getApplicationLatestVersion', undefined, {
    quiet: true,
    timeout: 10_000,
    address: /-uat|-qa/.test(base) ? address.replace(base, deployment.versionServer) : address,
  })
}

export interface News {
  title: string
  description: string
}

export const getLaunchDetails = (version: string) =>
  microService.get<News[]>('getAppLaunchDetails', { appId: deployment.appID, version })
