/*
 * Switches the app's language and keeps its downloaded texts current. Both ways in look up the
 * language's id in the deployment, ask the server for its file record, and hand that to one
 * download step, which fills three `localStorage` entries: text, code and date. The entry
 * `app-lang` names the language in use; a switch writes it only after the download, while the
 * periodic check starts from it.
 */
import { lookAgain } from '#base/lookAgain'
import { readLanguage, useLanguage } from '#base/translate'
import deployment from '#deployment'
import { getDeviceInformation } from '#device/information'
import { first, type Read, record, text, unread } from '#server/read'
import { harmless, microService } from '#server/servers'

const languageFile = record({ languageFileURL: text, appLanguageId: text, updatedDate: text })
export type LanguageFile = Read<typeof languageFile>

export const checkLanguageUpdate = (AppLanguageId: string) =>
  microService.get('checkLanguageUpdateAvailableOrNot', { AppLanguageId }, first(languageFile), {
    quiet: true,
    anyCode: true,
    timeout: 5000,
  })

const updateMyLanguagePreference = async (appLanguageId: string) => {
  const device = await getDeviceInformation()
  return microService.post(
    'updateMyLanguagePreference',
    {
      appLanguageId,
      deviceID: device.deviceuuid,
      deviceOS: device.platform,
      deviceManufacturer: device.manufacturer,
    },
    unread,
    { quiet: true, anyCode: true, ...harmless },
  )
}

const idOf = (code: string) => deployment.languages.find(({ language }) => language === code)?.appLanguageId

async function downloadLanguageFile(code: string, { languageFileURL, updatedDate }: LanguageFile) {
  const reply = await fetch(languageFileURL, { signal: AbortSignal.timeout(20_000) })
  if (!reply.ok) throw new Error(`language file: ${reply.status}`)
  const file = await reply.text()
  // Parsed only to throw on broken text before anything is stored, so the former file, code and
  // date stay together.
  JSON.parse(file)
  localStorage.setItem('languageFile', file)
  localStorage.setItem('languageFileCode', code)
  localStorage.setItem('languageFileDate', updatedDate)
  // During a switch `app-lang` still names the former language, so the new texts wait for
  // `readLanguage`. A refresh finds its own code here, unless the user switched while it was
  // loading.
  if (localStorage.getItem('app-lang') === code) useLanguage(code, file)
}

/** Switches to a language, whose texts are fetched first; false where they can't be had. */
export async function chooseLanguage(code: string) {
  const id = idOf(code)
  // A language without an id in the deployment needs no download and is switched to at once.
  if (id) {
    const file = await checkLanguageUpdate(id)
    if (!file) return false
    await downloadLanguageFile(code, file)
    // Not awaited, and its failure is swallowed: the switch holds on this device even if the
    // server never learns of it.
    updateMyLanguagePreference(id).catch(() => {})
  }
  localStorage.setItem('app-lang', code)
  readLanguage()
  // Some of what is kept holds words of the language before.
  lookAgain.tell(true)
  return true
}

let lastUpdateCheckTime = 0

/** Fetches the texts in use again where the server has newer ones; asks at most once a minute. */
export async function checkLanguageUpdateAvailableOrNot() {
  const code = localStorage.getItem('app-lang') ?? ''
  const id = idOf(code)
  if (!id || Date.now() - lastUpdateCheckTime < 60_000) return false
  // Set before the request, so calls made meanwhile are turned away and a failed check counts too:
  // after one at 0 s, a call at 59 s returns false, one at 60 s asks again.
  lastUpdateCheckTime = Date.now()
  const file = await checkLanguageUpdate(id)
  if (!file) return false
  const held = Date.parse(localStorage.getItem('languageFileDate') ?? '')
  // With no date stored, `held` is NaN, which differs from everything, so the file is fetched.
  if (Date.parse(file.updatedDate) !== held) await downloadLanguageFile(code, file)
}
