import { resumed } from '#base/lookAgain'
import { sessionSignal } from '#base/scope'
import { afterNavigation, homeAddress } from '#frame/pages'

let before: Promise<unknown> = Promise.resolve()

/**
 * Settles when the home page opens once more, or the user comes back to the app there: a question that the app has by itself
 * comes with the page then, and not just as somebody taps what they have come for. Each return settles one.
 */
export function homeAgain() {
  const login = sessionSignal()
  const mine = before.then(() => returned(login))
  before = mine.catch(() => {})
  return mine
}

async function returned(login: AbortSignal) {
  const back = () => new Promise<void>(resolve => resumed.listen(resolve, login))
  do {
    login.throwIfAborted()
    await Promise.race([afterNavigation(), back()])
  } while (login.aborted || location.hash !== `#${homeAddress()}`)
}
