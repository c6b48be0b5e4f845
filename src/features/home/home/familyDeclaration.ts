/*
 * Reads whether the family declaration is still open and, if so, shows the server's note with a
 * way to the declaration. It runs once a login.
 */
import { onceALogin } from '#base/once'
import { t } from '#base/translate'
import { navigate } from '#frame/pages'
import { alert, confirm } from '#frame/popups'
import { getDeclarationPopupDetails } from './home.server'
import { homeAgain } from './homeAgain'

const findPlace = async () =>
  (await import('#features/profile/undertakings/openUndertakings')).declarationPlace()

/** Tells the employee once in a login that the family declaration is still missing, and leads there. */
export const warnOfFamilyDeclaration = onceALogin(async () => {
  const { content } = await getDeclarationPopupDetails()
  // Exactly 0 is needed: an answer without content or without isAgree brings no notice.
  if (content?.isAgree !== 0) return
  // Both are awaited together. A place that can't be found becomes undefined, and the note is then
  // a plain alert without a button leading on.
  const [place] = await Promise.all([findPlace().catch(() => undefined), homeAgain()])
  const notice = { title: t('Family declaration'), message: content.note }
  if (!place) await alert(notice)
  else if (await confirm({ ...notice, btnText: t('Open the declaration'), cancelText: t('Later') }))
    navigate(place)
})
