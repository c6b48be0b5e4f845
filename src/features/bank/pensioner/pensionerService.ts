import { textMessages } from '#base/texts'
import { tell } from '#frame/popups'
import { aborted } from '#server/errors'
import type { Reader } from '#server/read'
import { type Asked, microService } from '#server/servers'

export const fetchFailed = 'Some error in fetching data.'

export const tellError = (message: string, title: string = textMessages.messageTitle.errorTitle) =>
  tell(message, title)

async function giveUp(message: string): Promise<never> {
  await tellError(message)
  throw aborted()
}

export const inOwnWords =
  (send: typeof microService.get, refusalTitle?: string) =>
  async <T>(key: string, sent: object | undefined, reader: Reader<T>, given: Asked = {}): Promise<T> => {
    const asked = { fallback: fetchFailed, ...given }
    if (!asked.quiet && !navigator.onLine) return giveUp('Check your network connection and try again.')
    return send(key, sent, reader, {
      tellRefusal: message => tellError(message, refusalTitle),
      ...asked,
    })
  }

/** The micro-services, with the words in which the pensioners' screens tell of a refusal or a missing network. */
export const pensionerService = { get: inOwnWords(microService.get), post: inOwnWords(microService.post) }
