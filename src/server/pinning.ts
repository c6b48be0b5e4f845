import { firstTexts } from '#base/firstTexts'
import { settings } from '#base/settings'
import { t } from '#base/translate'
import { RequestError } from './errors'
import { network } from './network'

/** The fingerprint that the certificate of an address must have. */
function getSSLPinningValues(address: string) {
  if (address.includes('mservice')) return settings.mServiceUAT
  return address.includes('vapt') ? settings.vaptKelvoHR : settings.sha1LiveApp
}

/** Lets nothing go out to a server that only pretends to be the suite's. To be asked before each connection. */
export async function checkCertificate(address: string) {
  if (!settings.sslPinning || !settings.production_mode || !settings.isDeviceReady) return
  const { host } = new URL(address, location.href)
  if (await network.isCertificateRight(host, getSSLPinningValues(address) ?? '')) return
  throw new RequestError(
    t(firstTexts.messages.sslPinningFailMessage),
    0,
    '',
    firstTexts.messageTitle.ohSnapTitle,
  )
}
