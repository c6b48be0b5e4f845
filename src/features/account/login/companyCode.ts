import { firstTexts } from '#base/firstTexts'
import { pause } from '#base/scope'
import { t } from '#base/translate'
import { alert } from '#frame/popups'
import { isUnknownCompany, keptConfiguration, readCompanyConfiguration } from '#session/company'
import { fetchTheme, keepTheme, resetAppTheme } from '#session/theme'

const { messageTitle, messageSubject, messageButton } = firstTexts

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

const tellUnknown = (company: string) =>
  alert({
    title: t(messageTitle.ohSnapTitle),
    message: `"${company}" ${t('The given company code is wrong. Please contact your HR to know your company code.')}`,
  })

/**
 * Puts a company's switches and theme in force. Gives false, and tells the user, where there is no such company; where no
 * switches come, the app works with what it has. The theme follows the switches of the reading before.
 */
export async function useCompany(company: string) {
  const before = keptConfiguration()
  if (before?.themeConfiguration) readTheme(company)
  else keepTheme(undefined)
  if (!before) resetAppTheme()
  const isUnknown = await readCompanyConfiguration(company).then(() => false, isUnknownCompany)
  if (isUnknown) tellUnknown(company)
  return !isUnknown
}
