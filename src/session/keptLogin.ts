import { whenNetworkIsBack } from '#base/networkBack'
import { pause } from '#base/scope'
import { user } from '#base/user'
import { isFillingIn } from '#frame/focus'
import { loading } from '#frame/loader'
import { checkKMSlogin, hasKeptLogin } from './keptSession'
import { completeLogin } from './login'
import { isLoggedIn } from './loginReply'

/**
 * Signs a user who stayed signed in in again, as soon as there is a network; where that fails the login screen stays,
 * without a message.
 */
export async function updateKMSDetails() {
  if (!hasKeptLogin() || user) return
  if (!navigator.onLine) return void whenNetworkIsBack(updateKMSDetails)
  let isLate = false
  const answered = signIn(() => !isLate || !isFillingIn()).then(isAnswered => {
    if (!isAnswered) keepTrying()
  })
  // Who has waited for long may sign in by themselves.
  await Promise.race([answered, pause(3000)]).finally(loading(true))
  isLate = true
}

/** False where nobody answered. Whoever has signed in by another way meanwhile stays so. */
async function signIn(isWanted: () => boolean) {
  const reply = await checkKMSlogin()
  if (reply && isLoggedIn(reply) && !user && isWanted())
    await completeLogin(reply, 'kept', {
      isPensioner: localStorage.getItem('SelvaneUserLoginData') === 'pensioner',
    })
  return !!reply
}

/**
 * A request that got lost, as in a lift, is sent again: soon, then less and less often, and at once when there is a
 * network or the user is back. Whoever begins to type signs in by themselves.
 */
async function keepTrying() {
  const trying = new AbortController()
  const { signal } = trying
  const end = () => trying.abort()
  addEventListener('input', end, { once: true, signal })
  const isWanted = () => !signal.aborted && !user && hasKeptLogin()
  const hears = (event: string) =>
    new Promise(resolve => addEventListener(event, resolve, { once: true, signal }))
  for (let wait = 5000; isWanted(); wait *= 2) {
    await Promise.race([pause(wait), hears('online'), hears('visibilitychange')])
    if (!document.hidden && isWanted() && (await signIn(isWanted))) end()
  }
  end()
}
