import { remember } from '#base/store'
import { t } from '#base/translate'
import { sessionVars } from '#base/vars'
import { forgetBiometricToken } from '#device/biometric'
import { writeSecret } from '#device/secrets'
import { alert } from '#frame/popups'
import { type BoundUser, forgetBoundUser } from '#session/boundUser'

/** Leaves the phone's owner no way in on it but the password. */
async function forget(hasBiometry: boolean) {
  if (hasBiometry) await forgetBiometricToken()
  await forgetBoundUser()
  await writeSecret('SelvaneKMSSAuthToekn', undefined)
  remember('SelvaneRememberEmployeeCode', '')
}

/** Whether somebody else has borrowed the phone, or got it for good. */
export async function askWhoseItIs({ name, code }: BoundUser, hasBiometry: boolean) {
  const answer = await alert({
    title: t('Is somebody else using this phone?'),
    message: t('“From now on” makes it forget {name}.', { name: name || code }),
    btnText: t('This once'),
    secondBtnTxt: t('From now on'),
  })
  if (!answer) return
  if (answer === 'second') await forget(hasBiometry)
  sessionVars.userdetailsECode = undefined
  return answer === 'main' ? 'lent' : 'given'
}
