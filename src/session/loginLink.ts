import { getCompanyCode, getEmployeeName } from '#base/identity'
import { pause } from '#base/scope'
import { serverSetOf } from '#base/settings'
import { remember } from '#base/store'
import { textMessages } from '#base/texts'
import { t } from '#base/translate'
import { user } from '#base/user'
import { writeSecret } from '#device/secrets'
import { isCovered, loading } from '#frame/loader'
import { isSettled } from '#frame/pages'
import { confirm, tell } from '#frame/popups'
import { toastAlert } from '#frame/toast'
import { apisController, type Query } from '#server/addresses'
import { communication } from '#server/communication'
import { ajaxErrorCall, refused } from '#server/errors'
import { unread } from '#server/read'
import { ask, coreService } from '#server/servers'
import { isUnknownCompany, readCompanyConfiguration } from './company'
import { renewSession } from './keptSession'
import { leaveCompany, rememberedCompany } from './leaveCompany'
import { completeLogin } from './login'
import { isLoggedIn, loginReply } from './loginReply'
import { logoutThisWindow, sessionEnded } from './logout'

/**
 * Signs in with the token of a link. Until it is accepted as one of the company that the link names, that company counts
 * for nothing, and whoever is signed in stays so.
 */
async function loginByToken(token: string, named: string, clientId = '1234') {
  const company = named.trim().toUpperCase()
  const at = (key: string, query?: Query) =>
    apisController.address('_server_new', key, query, serverSetOf(company))
  const reply = await coreService.get('loginWithJWTSSO', undefined, loginReply, {
    address: at('loginWithJWTSSO', { clientId, isSource: 'mobile' }),
    headers: { Authorization: `Bearer ${token}` },
  })
  if (!isLoggedIn(reply)) return void (await ajaxErrorCall(refused()))
  const { TokenValue, company_name, authToken } = reply.person!
  if ((TokenValue || company_name)?.toUpperCase() !== company) {
    const ended = coreService
      .post('normalLogout', { Token: authToken }, unread, { address: at('normalLogout'), quiet: true })
      .catch(() => {})
    await tell(
      'This link belongs to another company than the one it names.',
      textMessages.messageTitle.loginFail,
    )
    await ended
    // Its login has taken the cookie of whoever is signed in.
    if (user) await renewSession()
    return
  }
  if (user) {
    await writeSecret('SelvaneKMSSAuthToekn', undefined)
    logoutThisWindow()
  }
  if (company !== rememberedCompany()) leaveCompany()
  remember('SelvaneRememberBLCompanyCode', company)
  const reading = readCompanyConfiguration(company).catch(() => {})
  await Promise.race([reading, pause(3000)]).finally(loading())
  await completeLogin(reply, 'link')
}

const canBeCompany = (text: string) => /^(?:(?!\p{DI})[\p{L}\p{M}\p{N}._&'-]){1,30}$/u.test(text)

/** The servers know their companies. Any other would be somebody's words in the app's own question. */
function isCompany(code: string) {
  const SubscriptionName = code.toUpperCase()
  const [base, key] = ['_mService', 'getAppConfiguration'] as const
  const address = apisController.address(base, key, { SubscriptionName }, serverSetOf(SubscriptionName))
  const isKnown = async () => {
    try {
      await communication({ base, key, address, outlivesLogin: true })
      return true
    } catch (error) {
      if (isUnknownCompany(error)) return false
      throw error
    }
  }
  return ask(isKnown)
}

/** Takes a link that was opened with the app. Anybody can send one, so it signs nobody in unasked. */
export async function handleOpenURL(link = '') {
  if (!link.includes('login')) return
  // Some phones write a link's bars as codes.
  const [token, named = ''] = link.split('login?data=')[1]?.split(/\|\||%7C%7C/i) ?? []
  const company = named.trim()
  if (!token || !canBeCompany(company) || !(await isCompany(company))) return toastAlert(t('Invalid token'))
  // A login that is on its way would open its first page over the question.
  while (isCovered() || (user && !isSettled())) await pause(100)
  const answer = await confirm({
    title: t('Sign in with this link?'),
    message: user
      ? t('You are signed in as {name} ({code}). The link signs you out first, and then in at {company}.', {
          name: getEmployeeName(),
          code: getCompanyCode(),
          company,
        })
      : `${t('The link signs you in at')} ${company}.`,
    btnText: t('Sign in'),
  })
  if (!answer) return
  await sessionEnded
  await loginByToken(token, company)
}
