import { getCompanyCode, getEmployeeCode } from '#base/identity'
import { settings } from '#base/settings'
import { t } from '#base/translate'
import { session, sessionVars } from '#base/vars'
import { biometricKind, biometricOwner, keepBiometricToken } from '#device/biometric'
import { type Biometry, hardware } from '#device/hardware'
import { confirm } from '#frame/popups'
import { ajaxErrorCall, refused } from '#server/errors'
import { companyConfiguration } from '#session/company'
import { icon } from '#ui/icon'
import { registerBFToken } from './quickLogin.server'

declare global {
  interface SessionVars {
    isFingerPrintBiometricType: Biometry
  }
  interface Settings {
    /** Offers biometric login whatever the company's configuration says. */
    isFingerprintLoginOn: boolean
  }
}

/** A company whose configuration never came forbids nothing. */
const isForbidden = () => companyConfiguration().isFingerPrintConfiguration === false

/** Whether the user can sign in with a finger or a face here, and with which. */
export async function checkFingerPrintBiometricSupport() {
  if (!settings.isFingerprintLoginOn && isForbidden()) return
  const kind = await biometricKind()
  sessionVars.isFingerPrintBiometricType = kind
  return kind
}

export const getBioMetricType = () =>
  (settings.isDeviceReady && session.device.iOS) || sessionVars.isFingerPrintBiometricType === 'face'
    ? 'Face ID'
    : 'Fingerprint'

/** How the login screen offers it, where the user can. */
export async function biometricSign() {
  if (!(await checkFingerPrintBiometricSupport())) return
  const kind = getBioMetricType()
  return { kind, icon: kind === 'Face ID' ? icon('person-bounding-box') : icon('fingerprint') }
}

/** Whether a finger or face signs in the user who is signed in now. */
export const hasBiometricLogin = () => biometricOwner(getCompanyCode()) === getEmployeeCode()

/** Lets the user's finger or face sign in on this phone from now on. */
export async function registerForFingerPrintBiometricCall() {
  if (!(await hardware.authenticate(t(`Login with ${getBioMetricType()}`)))) return
  const token = await registerBFToken()
  if (token) await keepBiometricToken(getCompanyCode(), getEmployeeCode(), token)
  else await ajaxErrorCall(refused())
}

const refusals = () => Number(localStorage.getItem('userDenyForBFAuth') ?? 0)

/** Offers biometric login until the user has refused it twice. */
export async function askUserForFingerPrintBaseLogin() {
  if (refusals() >= 2 || isForbidden() || hasBiometricLogin()) return
  if (!(await checkFingerPrintBiometricSupport())) return
  const kind = getBioMetricType()
  const answer = await confirm({
    title: t(`${kind} login`),
    message: t(
      `Do you want to enable ${kind} (biometric) quick login, this will work only for your current login details.`,
    ),
    btnText: t('Enable'),
  })
  if (answer) await registerForFingerPrintBiometricCall()
  else localStorage.setItem('userDenyForBFAuth', String(refusals() + 1))
}
