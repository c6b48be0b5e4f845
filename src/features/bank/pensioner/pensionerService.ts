import { tell } from '#frame/popups'
import { textMessages } from '#frame/texts'
import { aborted, refusedAgain } from '#server/errors'
import { asIs, type Reader, reply, whole } from '#server/read'
import { type Asked, microService } from '#server/servers'

export const fetchFailed = 'Some error in fetching data.'

export const tellError = (message: string, title: string = textMessages.messageTitle.errorTitle) =>
  tell(message, title)

async function giveUp(message: string, title?: string): Promise<never> {
  await tellError(message, title)
  throw aborted()
}

export const inOwnWords =
  (send: typeof microService.get, refusalTitle?: string) =>
  async <T>(key: string, sent: object | undefined, reader: Reader<T>, asked: Asked = {}): Promise<T> => {
    const { fallback = fetchFailed, quiet, anyCode, zeroIsNone } = asked
    if (quiet) return send(key, sent, reader, { ...asked, fallback })
    if (!navigator.onLine) return giveUp('Check your network connection and try again.')
    let isUnclear = false
    const onUnclear = () => {
      isUnclear = true
      asked.onUnclear?.()
    }
    const answer = await send(key, sent, whole(asIs), { ...asked, anyCode: true, onUnclear })
    const { code, message, data } = reply(asIs)(answer)
    if (code !== 1 && !anyCode && !(zeroIsNone && code === 0))
      return giveUp(isUnclear ? refusedAgain(message || fallback) : message || fallback, refusalTitle)
    return reader('isWhole' in reader ? answer : data)
  }

/** The micro-services, with the words in which the pensioners' screens tell of a refusal or a missing network. */
export const pensionerService = { get: inOwnWords(microService.get), post: inOwnWords(microService.post) }
