import { whenNetworkIsBack } from '#base/networkBack'
import { user } from '#base/user'
import { loading } from '#frame/loader'
import { checkKMSlogin, hasKeptLogin } from './keptSession'
import { completeLogin } from './login'
import { isLoggedIn } from './loginReply'

/** Settles when it is known whether the kept sign-in of the app's start opens the session. */
export let keptLoginTried: Promise<unknown> = Promise.resolve()

/**
 * Signs a user who stayed signed in in again, as soon as there is a network; where that fails the login screen stays,
 * without a message.
 */
export const updateKMSDetails = () => {
  const trying = tryKeptLogin()
  keptLoginTried = trying.catch(() => {})
  return trying
}

async function tryKeptLogin() {
  if (!hasKeptLogin() || user) return
  if (!navigator.onLine) return void whenNetworkIsBack(updateKMSDetails)
  const done = loading()
  try {
    const reply = await checkKMSlogin()
    // Somebody may have signed in by another way meanwhile.
    if (reply && isLoggedIn(reply) && !user)
      await completeLogin(reply, 'kept', {
        isPensioner: localStorage.getItem('SelvaneUserLoginData') === 'pensioner',
      })
  } finally {
    done()
  }
}
