/*
 * Asks the servers two things about the app's versions: which one is the latest for this device
 * and company, and what a given version brings. The first goes to an address worked out here,
 * because a test deployment may have to ask another server; the second goes through the micro
 * service as usual.
 */
import { getCompanyCode } from '#base/identity'
import { session } from '#base/vars'
import deployment from '#deployment'
import { apisController } from '#server/addresses'
import { list, type Read, record, reply, text, yes } from '#server/read'
import { microService, otherService } from '#server/servers'

const latest = record({ latestVersion: text, isMandatory: yes })
export type LatestVersion = Read<typeof latest>

const askForVersions = otherService('_mService')

/** Test servers know no versions: another one is asked there. Neither learns who is logged in. */
export const getApplicationLatestVersion = () => {
  const key = 'getApplicationLatestVersion'
  const base = apisController.base('_mService')
  // An empty company code becomes undefined rather than being passed on as an empty name.
  const query = {
    appId: deployment.appID,
    osId: session.device.android ? 1 : 2,
    subscriptionName: getCompanyCode() || undefined,
  }
  const address = apisController.address('_mService', key, query)
  const { versionServer } = deployment
  // Only the base is exchanged, so path and query stay as built: a base containing "-uat" or "-qa"
  // gives way to `versionServer`. Without a `versionServer` the address is used unchanged.
  const asked = versionServer && /-uat|-qa/.test(base) ? address.replace(base, versionServer) : address
  return askForVersions(key, { address: asked }, reply(latest), { quiet: true, timeout: 10_000 })
}

const news = record({ title: text, description: text })
export type News = Read<typeof news>

export const getLaunchDetails = (version: string) =>
  microService.get('getAppLaunchDetails', { appId: deployment.appID, version }, list(news), {
    zeroIsNone: true,
  })
