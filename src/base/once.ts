import { sessionSignal } from './scope'

/** Asks once in a login and gives every caller that answer; after a failure the next caller asks again. */
export function onceALogin<Given extends (string | number | boolean)[], T>(
  ask: (...given: Given) => Promise<T>,
) {
  const answers = new Map<string, Promise<T>>()
  return (...given: Given): Promise<T> => {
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
