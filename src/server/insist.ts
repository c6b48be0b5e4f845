import { loading } from '#frame/loader'
import { aborted, ajaxErrorCall, isAborted, isRefusal, networkError, RequestError } from './errors'

/**
 * Repeats what failed as long as the user wants it. `message` says in the user's words what could not be done; a
 * refusal is told in the server's words, and ends it.
 * Covers the page meanwhile, unless the screen shows itself what is on its way.
 */
export async function insist<T>(step: () => Promise<T>, message: string, { loader = true } = {}): Promise<T> {
  for (;;) {
    if (!navigator.onLine) {
      await networkError()
      throw aborted()
    }
    try {
      return await (loader ? step().finally(loading()) : step())
    } catch (error) {
      if (isAborted(error)) throw error
      const isFinal = isRefusal(error) && !!error.told
      if (!(await ajaxErrorCall(isFinal ? error : new RequestError(message), !isFinal))) throw aborted()
    }
  }
}
