import { writeSecret } from '#device/secrets'
import { alert } from '#frame/popups'
import { textMessages } from '#frame/texts'
import { t } from '#frame/translate'
import { RequestError } from '#server/errors'
import { type CompanyConfiguration, readCompanyConfiguration } from '#session/company'
import { pause } from '#session/scope'
import { setProductionServer } from '#session/settings'
import { readStored } from '#session/store'
import { fetchTheme, keepTheme, resetAppTheme } from '#session/theme'
import { sessionVars } from '#session/vars'

const { messageTitle, messageSubject, messageButton } = textMessages

/** What the app remembers of a company and its people. */
const ofCompany = [
  'SelvaneRememberBLCompanyCode',
  'SelvaneRemGeoConfig',
  'SelvaneRememberMe',
  'SelvaneRememberEmployeeCode',
  'SelvaneRememberCompanyCode',
  'SelvaneKMS',
  'SelvaneUserLoginData',
]

/** Forgets the company with its people; the PIN that binds this phone stays. */
export function forgetCompany() {
  for (const key of ofCompany) localStorage.removeItem(key)
  writeSecret('SelvaneKMSSAuthToekn', undefined)
  sessionVars.SelvaneRemGeoConfig = undefined
  setProductionServer('')
  keepTheme(undefined)
}

/** The same before another company is chosen on the login screen: whatever this phone offered its people goes too. */
export function leaveCompany() {
  forgetCompany()
  writeSecret('bfToken', undefined)
  localStorage.setItem('userDenyForBFAuth', '0')
  for (const key of Object.keys(localStorage))
    if (/kelvo_id_|ga_country/.test(key)) localStorage.removeItem(key)
}

async function readTheme(company: string) {
  while (!navigator.onLine) {
    const answer = await alert({
      title: t(messageTitle.ohSnapTitle),
      message: t(messageSubject.networkError),
      btnText: t(messageButton.retry),
      secondBtnTxt: t(messageButton.cancel),
    })
    if (answer !== 'main') return
    await pause(1000)
  }
  await fetchTheme(company).catch(() => {})
}

/**
 * Puts a company's switches and theme in force; false where there is no such company. The theme follows the switches
 * of the reading before.
 */
export async function useCompany(company: string) {
  const before = readStored<CompanyConfiguration>('SelvaneRemGeoConfig')
  if (before?.themeConfiguration) readTheme(company)
  else if (!before) resetAppTheme()
  try {
    await readCompanyConfiguration(company)
  } catch (error) {
    if (!(error instanceof RequestError && error.responseText.includes('Sequence contains no elements')))
      return true
    await alert({
      title: t(messageTitle.ohSnapTitle),
      message: `"${company}" ${t('The given company code is wrong. Please contact your HR to know your company code.')}`,
    })
    return false
  }
  return true
}
