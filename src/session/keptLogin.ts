import { whenNetworkIsBack } from '#base/networkBack'
import { user } from '#base/user'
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
