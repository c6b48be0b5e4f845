import { pause } from '#base/scope'
import { settings } from '#base/settings'
import { t } from '#base/translate'
import { sessionVars } from '#base/vars'
import { sendGoogleAnalytics } from '#device/analytics'
import { forgetBiometricToken, releaseBiometricToken } from '#device/biometric'
import { getValueFromCookies } from '#device/cookies'
import { checkReCaptcha } from '#frame/captcha'
import { tell } from '#frame/popups'
import { encryptPassword } from '#server/crypto'
import { bfTokenLogin, type LoginRequest, login, loginWithQP, proxyLogin } from './login.server'
import { signIn } from './signIn'

export { checkReCaptcha }

declare global {
  interface SessionVars {
    /** The company's leave and pay follow the Australian rules. */
    aus: boolean
  }
}

export interface Typed {
  company: string
  employee: string
  password: string
  /** The employee as whom a proxy signs in. */
  proxyFor?: string
  isKept?: boolean
  isPensioner?: boolean
}

export const signInByPassword = ({ company, employee, password, proxyFor, ...options }: Typed) =>
  signIn(
    proxyFor === undefined ? 'password' : 'proxy',
    async more => {
      // A browser that fills in the password by itself has prepared nothing. A service that doesn't answer keeps nobody out.
      if (more.Confirmed || !sessionVars.reCaptchaValue) await Promise.race([checkReCaptcha(), pause(5000)])
      const encrypted = encryptPassword(password)
      const request: LoginRequest = {
        Empcode: employee.replace(/^000/, 'VKT'),
        TokenValue: company.toUpperCase(),
        Password: encrypted.password,
        SyncValue: encrypted.syncValue,
        CapRes: settings.reCaptchaEnable ? sessionVars.reCaptchaValue : undefined,
        KeepSignedIn: options.isKept ? 'Y' : undefined,
        Source: 'mobile',
        ...more,
      }
      sessionVars.reCaptchaValue = undefined
      let isIn = false
      try {
        const reply = await (proxyFor === undefined
          ? login(request)
          : proxyLogin({ ...request, ProxyEmpCode: proxyFor }))
        isIn = reply.Code === 1
        // The servers tell by a cookie which rules hold for a proxy.
        if (isIn && proxyFor !== undefined) sessionVars.aus = (await getValueFromCookies('aus')) === '6'
        return reply
      } finally {
        if (!isIn) checkReCaptcha()
      }
    },
    options,
  )

export const signInByPin = (company: string, employee: string, QuickPin: string) =>
  signIn('pin', more => loginWithQP(company, employee, { QuickPin, ...more }))

/** Signs in with the token that the user's finger or face releases. */
export async function signInByBiometry(company: string, employee: string, kind: string) {
  const released = await releaseBiometricToken(t(`Login with ${kind}`))
  if (released === 'refused') return
  if (released === 'gone') return showBiometricChangeAlert()
  sendGoogleAnalytics('Fingerprint', 'Fingerprint scan success', 'Fingerprint scan success')
  await signIn('biometric', more => bfTokenLogin(company, employee, { BFToken: released.secret, ...more }))
}

async function showBiometricChangeAlert() {
  await forgetBiometricToken()
  await tell(
    'We have detected a change in your fingerprint or Face ID. For security reasons, please log in to the Ambra Orvanta application using your MPIN or credentials to re-enable biometric access.',
  )
}
