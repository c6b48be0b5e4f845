import { firstTexts } from '#base/firstTexts'
import { pause } from '#base/scope'
import { t } from '#base/translate'
import { alert } from '#frame/popups'
import { ajaxErrorCall, isAborted, networkError } from '#server/errors'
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
 * Puts a company's switches and theme in force. Where there are none to go by, it tells the user why and gives false.
 * The theme follows the switches of the reading before.
 */
export async function useCompany(company: string) {
  const before = keptConfiguration()
  if (before?.themeConfiguration) readTheme(company)
  else keepTheme(undefined)
  if (!before) resetAppTheme()
  try {
    await readCompanyConfiguration(company)
    return true
  } catch (error) {
    if (isUnknownCompany(error)) tellUnknown(company)
    else if (before) return true
    else if (!navigator.onLine) networkError()
    else if (!isAborted(error)) ajaxErrorCall(error)
    return false
  }
}
