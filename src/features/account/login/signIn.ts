import { firstTexts } from '#base/firstTexts'
import type { LoginKind } from '#base/loggedIn'
import { t } from '#base/translate'
import { sessionVars } from '#base/vars'
import { writeSecret } from '#device/secrets'
import { loading } from '#frame/loader'
import { navigate } from '#frame/pages'
import { confirm, showPopup, tell } from '#frame/popups'
import { aborted, ajaxErrorCall, needNetwork, RequestError, refused } from '#server/errors'
import { byServerDate } from '#server/serverTime'
import { completeLogin, type LoginOptions } from '#session/login'
import { isLoggedIn, type LoginReply } from '#session/loginReply'
import { type Placed, positionFor } from '#session/position'
import type { LoginAttempt, LoginPlace } from './login.server'

/** Keeps what signs the user in at the next start; false where the company doesn't allow it, or the device can't. */
async function keepSignedIn({ kept }: LoginReply) {
  const token = kept?.SAuthToken
  if (!token) {
    await tell(
      'Sorry, as per your company policy keep me signed in feature is disabled for you. Please contact your HR for more information',
    )
    return false
  }
  try {
    await writeSecret('SelvaneKMSSAuthToekn', token)
    localStorage.setItem('SelvaneKMS', 'Y')
    localStorage.setItem('SelvaneRememberMe', 'Y')
    return true
  } catch (error) {
    console.warn('The sign-in can’t be kept:', error)
    await tell("This device can't keep you signed in. You will have to sign in again next time.")
    return false
  }
}

/** Whether a reply holds what its code calls for. */
function isComplete(reply: LoginReply) {
  if (reply.Code === 1) return isLoggedIn(reply)
  return reply.Code === 3 ? !!reply.person?.TokenValue : reply.Code === 2 || !!reply.Message
}

/** Covers the page while the login is under way. A failure ends it, once the user has been told. */
async function sent(send: () => Promise<LoginReply>) {
  await needNetwork()
  const done = loading()
  let failure: unknown
  try {
    const reply = await byServerDate(send)
    if (isComplete(reply)) return reply
    failure = refused()
  } catch (error) {
    failure = error
  } finally {
    done()
  }
  if (!(failure instanceof RequestError)) throw failure
  await ajaxErrorCall(failure)
  throw aborted()
}

export const placeFields = (placed?: Placed): LoginPlace =>
  placed
    ? {
        Latitude: placed.latitude,
        Longitude: placed.longitude,
        Location: placed.address || 'Request Limit Exceed',
      }
    : {}

/**
 * Sends a login of any kind and does what its reply asks for, until the first page opens. Gives the message of a
 * refusal, after the user has read it.
 */
export async function signIn(
  kind: LoginKind,
  send: (more: LoginAttempt) => Promise<LoginReply>,
  options: LoginOptions = {},
): Promise<string | undefined> {
  // The company's own sign-in has its own rules.
  const place = kind === 'sso' ? {} : placeFields(await positionFor('login'))
  let reply = await sent(() => send(place))
  if (reply.Code === 2) {
    if (!(await confirm({ title: t(reply.Message || 'Continue signing in?'), btnText: t('Continue') })))
      return
    reply = await sent(() => send({ ...place, Confirmed: 2 }))
  }
  if (reply.Code === 3) {
    const answered = await showPopup('loginOtp', {
      message: reply.Message,
      token: reply.person!.TokenValue!,
    })
    if (!answered) return
    reply = await sent(async () => answered)
  }
  if (reply.Code === 1) {
    const isKept = !!options.isKept && (await keepSignedIn(reply))
    await completeLogin(reply, kind, { ...options, isKept })
    return
  }
  await tellRefusal(kind, reply.Message)
  return reply.Message
}

/** Leads on from a login or a PIN that was mistyped too often; each server says so in words of its own. */
async function tellRefusal(kind: LoginKind, message: string) {
  const title = firstTexts.messageTitle.loginFail
  const isLocked = /\blocked\b/i.test(message)
  if (!isLocked || !(kind === 'pin' || kind === 'password')) return tell(message, title)
  const isPin = kind === 'pin'
  const btnText = isPin ? t('Reset PIN') : t('Unlock')
  if (!(await confirm({ title: t(title), message: t(message), btnText }))) return
  const { typedCompanyCode: companyCode = '', typedEmployeeCode: employeeCode = '' } = sessionVars
  if (!isPin) sessionVars.unlockUser = { employeeCode: employeeCode.trim(), companyCode: companyCode.trim() }
  navigate(isPin ? 'setQuickPin' : 'unlockUser')
}
