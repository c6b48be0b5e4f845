import { isAborted, isRefusal, RequestError } from './errors'
import { ask } from './servers'

/**
 * Repeats what failed as long as the user wants it. `message` says in the user's words what could not be done; a
 * refusal is told in the server's words, and ends it.
 * Covers the page meanwhile, unless the screen shows itself what is on its way.
 */
export function insist<T>(step: () => Promise<T>, message: string, { loader = true } = {}): Promise<T> {
  const attempt = async () => {
    try {
      return await step()
    } catch (error) {
      if (isAborted(error) || (isRefusal(error) && error.told)) throw error
      throw new RequestError(message)
    }
  }
  return ask(attempt, undefined, { loader })
}
