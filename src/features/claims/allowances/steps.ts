import { sessionSignal } from '#base/scope'
import { t } from '#base/translate'
import { toastrMessage } from '#frame/toast'
import { whoAsks } from '#server/asker'
import { ajaxErrorCall, isAborted, isRefusal, RequestError } from '#server/errors'

function tellStep(step?: string) {
  if (step)
    toastrMessage({ type: 'error', title: t('Alert'), message: t('{step} api got failed !', { step }) })
}

/** A quiet read that is repeated while the user wants it. Given up, it names its step and fails in its place. */
export async function readStep<T>(step: string | undefined, signal: AbortSignal, read: () => Promise<T>) {
  const isUnseen = whoAsks()?.isUnseen
  for (;;) {
    try {
      return await read()
    } catch (error) {
      signal.throwIfAborted()
      if (isUnseen || !(error instanceof RequestError)) throw error
      if (await ajaxErrorCall(error, !isRefusal(error))) continue
      if (navigator.onLine) tellStep(step)
      throw error
    }
  }
}

/** Names the step of a request that tells its own failure, once the user has given it up. */
export function writeStep<T>(step: string | undefined, request: Promise<T>) {
  const login = sessionSignal()
  return request.catch(error => {
    if (isAborted(error) && navigator.onLine && !login.aborted) tellStep(step)
    throw error
  })
}
