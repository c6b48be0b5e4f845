import { today } from './days'
import { sessionSignal } from './scope'

/**
 * Asks once in a login and gives every caller that answer; after a failure the next caller asks again. So does the first
 * one of another day, as a login may last for weeks.
 */
export function onceALogin<Given extends (string | number | boolean)[], T>(
  ask: (...given: Given) => Promise<T>,
) {
  const answers = new Map<string, Promise<T>>()
  let day = today()
  return (...given: Given): Promise<T> => {
    if (day !== today()) answers.clear()
    day = today()
    const key = given.join('\n')
    const known = answers.get(key)
    if (known) return known
    const answer = ask(...given)
    const forget = () => {
      if (answers.get(key) === answer) answers.delete(key)
    }
    answers.set(key, answer)
    answer.catch(forget)
    sessionSignal().addEventListener('abort', forget, { once: true })
    return answer
  }
}
