import { onceALogin } from '#base/once'
import { t } from '#base/translate'
import { alert } from '#frame/popups'
import { getDeclarationPopupDetails } from './home.server'
import { homeAgain } from './homeAgain'

/** Tells the employee once in a login that the family declaration is still missing. */
export const warnOfFamilyDeclaration = onceALogin(async () => {
  const { content } = await getDeclarationPopupDetails()
  if (content?.isAgree !== 0) return
  await homeAgain()
  await alert({ title: t('Family declaration'), message: content.note })
})
