import { resumed } from '#base/lookAgain'
import { sessionSignal } from '#base/scope'
import { afterNavigation, homeAddress } from '#frame/pages'

/**
 * Settles when the home page opens once more, or the user comes back to the app there: a question that the app has by itself
 * comes with the page then, and not just as somebody taps what they have come for.
 */
export async function homeAgain() {
  const login = sessionSignal()
  const back = () => new Promise<void>(resolve => resumed.listen(resolve, login))
  do await Promise.race([afterNavigation(), back()])
  while (!login.aborted && location.hash !== `#${homeAddress()}`)
  login.throwIfAborted()
}
