import { isAborted, isAnswered, mayBeDone, RequestError } from './errors'
import { ask } from './servers'

/**
 * Repeats what failed as long as the user wants it. `message` says in the user's words what could not be done; a
 * refusal is told in its own words, and ends it. What was sent and had no clear answer is told of as such.
 * Covers the page meanwhile, unless the screen shows itself what is on its way.
 */
export function insist<T>(step: () => Promise<T>, message: string, { loader = true } = {}): Promise<T> {
  const attempt = async () => {
    try {
      return await step()
    } catch (error) {
      const saysMore = mayBeDone(error) || (isAnswered(error) && error.told)
      throw saysMore || isAborted(error) ? error : new RequestError(message)
    }
  }
  return ask(attempt, undefined, { loader })
}
