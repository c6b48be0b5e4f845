import { lastServerTime, now } from '#base/clock'
import { firstTexts } from '#base/firstTexts'
import { Happening } from '#base/happening'
import { getCompanyCode } from '#base/identity'
import { after } from '#base/scope'
import { t } from '#base/translate'
import { user } from '#base/user'
import { sessionVars } from '#base/vars'
import { alert } from '#frame/popups'
import { communication } from './communication'
import { aborted, RequestError } from './errors'
import { record, reply, text } from './read'

/** The servers know the login no more. */
export const loginLost = new Happening()

const renewals = new WeakMap<User, Promise<string>>()

/**
 * A new micro-service token for the login. However many ask at once, one request is sent and all get its answer. It is
 * `isPassive` where the app needs it by itself.
 */
export function generateMicroServiceToken(isPassive = false): Promise<string> {
  const asking = user
  if (!asking?.authToken) return Promise.reject(aborted())
  let renewal = renewals.get(asking)
  if (!renewal) {
    renewal = fetchToken(asking, isPassive).finally(() => renewals.delete(asking))
    renewals.set(asking, renewal)
  }
  return renewal
}

async function fetchToken(asking: User, isPassive: boolean) {
  try {
    const { code, data, message } = await communication({
      base: '_mService',
      key: 'getMServiceTokenKelvoToken',
      body: { authToken: asking.authToken, subscriptionName: getCompanyCode() },
      isPassive,
      // All others wait for it.
      timeout: 30_000,
    }).then(reply(text))
    if (code !== 1 || !data) throw new RequestError(message, 401)
    asking.mServiceJWT = data
    asking.mServiceJWTParse = readToken(data)
    return data
  } catch (error) {
    if (!(error instanceof RequestError)) throw error
    throw tokenError(error)
  }
}

/** A new token for somebody who checks identity cards without being an employee. */
export async function generateMicroServiceForNonEmployeeToken() {
  const asking = sessionVars.scannerUserDetails
  const { code, data } = await communication({
    base: '_mService',
    key: 'nonEmployeeGenerateRefreshToken',
    body: { authToken: asking?.refreshToken ?? '', subscriptionName: getCompanyCode() },
  }).then(reply(record({ token: text, errorMessge: text })))
  if (data.errorMessge === 'Provided Auth Token does not exists or expired')
    return endScannerLogin(data.errorMessge)
  if (code !== 1 || !data.token || !asking)
    throw new RequestError(data.errorMessge, 401, '', firstTexts.messages.tokenFetchError)
  asking.mServiceToken = data.token
}

/** The server knows the scanner's login no more: it ends when the user has read so, or soon by itself. */
async function endScannerLogin(message: string): Promise<never> {
  const stop = after(6000, () => loginLost.tell())
  await alert({ title: t(firstTexts.messages.tokenFetchError), message })
  stop()
  if (sessionVars.scannerUserDetails) loginLost.tell()
  throw aborted()
}

function tokenError({ status }: RequestError) {
  const { badRequest, errorTitle } = firstTexts.messageTitle
  if (status === 404)
    return new RequestError(t('Token Service not found, please contact to you HR.'), status, '', badRequest)
  if (status === 400) return new RequestError(t(firstTexts.messages.tokenFetchError), status, '', badRequest)
  // Every other failure has words of its own.
  return new RequestError('', status, '', errorTitle)
}

/** The payload of a JSON web token. */
function readToken(token: string) {
  const bytes = atob(token.split('.')[1]!.replaceAll('-', '+').replaceAll('_', '/'))
  return JSON.parse(new TextDecoder().decode(Uint8Array.from(bytes, char => char.charCodeAt(0))))
}

/** Renews the token in the background in its last three minutes. */
export function renewEarly(isPassive = false) {
  const expiry = user?.mServiceJWTParse?.exp
  // The phone's own date says nothing about the token's.
  if (expiry && lastServerTime() && expiry * 1000 - now() < 180_000)
    generateMicroServiceToken(isPassive).catch(() => {})
}
