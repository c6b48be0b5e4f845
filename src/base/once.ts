import { today } from './days'
import { lookAgain } from './lookAgain'
import { sessionSignal } from './scope'
import { user } from './user'

type Plain = (string | number | boolean)[]

/** The answers last until `age` gives another text, or until `forget` is called. */
function kept<Given extends Plain, Answer extends Promise<unknown>>(
  ask: (...given: Given) => Answer,
  age: () => string,
) {
  const answers = new Map<string, Answer>()
  let asker = user
  let askedAt = age()
  const answer = (...given: Given) => {
    // What is asked while nobody is signed in says nothing of the next login. A renewed token begins none: what goes by it
    // takes it as an argument.
    if (asker !== user || askedAt !== age()) answers.clear()
    asker = user
    askedAt = age()
    const key = given.join('\n')
    const known = answers.get(key)
    if (known) return known
    const asked = ask(...given)
    const forget = () => {
      if (answers.get(key) === asked) answers.delete(key)
    }
    answers.set(key, asked)
    asked.catch(forget)
    sessionSignal().addEventListener('abort', forget, { once: true })
    return asked
  }
  return Object.assign(answer, { forget: () => answers.clear() })
}

/**
 * Asks once in a login and gives every caller that answer; after a failure the next caller asks again. So does the first
 * one of another day, as a login may last for weeks.
 */
export const onceALogin = <Given extends Plain, Answer extends Promise<unknown>>(
  ask: (...given: Given) => Answer,
) => kept(ask, today)

/** The same for what others may change at any hour, such as the days of a window: who comes back to the app asks again. */
export const onceAVisit = <Given extends Plain, Answer extends Promise<unknown>>(
  ask: (...given: Given) => Answer,
) => kept(ask, () => `${today()} ${lookAgain.count}`)
