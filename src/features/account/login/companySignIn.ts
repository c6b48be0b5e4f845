import { t } from '#base/translate'
import { openInApp } from '#device/browser'
import { apisController } from '#server/addresses'
import { ajaxErrorCall, RequestError } from '#server/errors'
import { asIs, json } from '#server/read'
import { companyConfiguration } from '#session/company'
import { signInResult, tokenLogin } from '#session/keptSession'
import { signIn } from './signIn'

const adAzureSSOFunction = 'AzureSignin/SignInMobile/'
const SAMLSSOFunction = 'SAML/Auth/SignInMobile/'

/** Where the company's people sign in. */
function startPage(company: string) {
  const { isAdAzureSSOEnabled, adAzureSSOURI, isSAMLSSOEnabled, samlssouri } = companyConfiguration()
  if (isSAMLSSOEnabled && samlssouri) return samlssouri
  if (isAdAzureSSOEnabled && adAzureSSOURI) return adAzureSSOURI
  const path = isSAMLSSOEnabled ? SAMLSSOFunction : adAzureSSOFunction
  return `${apisController.base('_travel')}${path}${company.toLowerCase()}/1/1`
}

/** Whether a page shows the result: only one of the suite's servers, or the start page's own, may. */
function isCallback(address: string, start: string) {
  const { protocol, hostname, host, pathname } = new URL(address)
  const hosts = [apisController.base('_travel'), apisController.base('_server_new'), start].map(
    known => new URL(known, location.href).host,
  )
  return (
    (protocol === 'https:' || hostname === 'localhost' || hostname === '127.0.0.1') &&
    hosts.includes(host) &&
    /AzureSignin\/CallBackMobile$|SAML\/Auth\/MobileCallBack/.test(pathname)
  )
}

/** Lets the user sign in on the company's own page, and then here with what that page tells. */
export async function companySignIn(company: string) {
  const start = startPage(company)
  await openInApp(start, {
    async onLoad(address, page) {
      if (!isCallback(address, start)) return
      const text = (await page.text()).trim()
      if (!text) return
      page.close()
      const shown = json(asIs)(text)
      if (shown === undefined) return
      const result = signInResult(shown)
      if (result.SAuthToken) await signIn('sso', () => tokenLogin('kmsLogin', result))
      else await ajaxErrorCall(new RequestError(t('Your company did not sign you in. Please try again.')))
    },
  })
}
