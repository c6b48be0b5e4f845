import { confirm } from '#frame/popups'
import { toastAlert } from '#frame/toast'
import { t } from '#frame/translate'
import { coreService } from '#server/servers'
import { readCompanyConfiguration } from './company'
import { getCompanyCode, getEmployeeName } from './identity'
import { completeLogin, type LoginTables } from './login'
import { logoutApp, sessionEnded } from './logout'
import { remember } from './store'
import { user } from './user'

/** Signs in with the token of a link. */
export async function loginByToken(token: string, company: string, clientId = '1234') {
  await readCompanyConfiguration(company).catch(() => {})
  remember('SelvaneRememberBLCompanyCode', company)
  const reply = await coreService.get<LoginTables>(
    'loginWithJWTSSO',
    { clientId, isSource: 'mobile' },
    { headers: { Authorization: `Bearer ${token}` } },
  )
  await completeLogin(reply, 'link')
}

/** Takes a link that was opened with the app. Anybody can send one, so it signs nobody in unasked. */
export async function handleOpenURL(link = '') {
  if (!link.includes('login')) return
  const [token, company] = link.split('login?data=')[1]?.split('||') ?? []
  if (!token || !company) return toastAlert(t('Invalid token'))
  const answer = await confirm({
    title: t('Sign in with this link?'),
    message: user
      ? `${t('You are signed in as')} ${getEmployeeName()} (${getCompanyCode()}). ${t('The link signs you out first, and then in at')} ${company}.`
      : `${t('The link signs you in at')} ${company}.`,
    btnText: t('Sign in'),
  })
  if (!answer) return
  if (user) logoutApp()
  await sessionEnded
  await loginByToken(token, company)
}
