import { aborted, networkError } from '#server/errors'
import { microService } from '#server/servers'
import { inOwnWords } from './pensioner/pensionerService'

type Send = typeof microService.get

const within =
  (timeout: number, send: Send): Send =>
  async (key, sent, reader, asked = {}) => {
    if (asked.quiet || navigator.onLine) return send(key, sent, reader, { timeout, ...asked })
    await networkError()
    throw aborted()
  }

/** The micro-services of a scheme that tells of refusals under a title of its own. */
export const serviceOf = (refusalTitle?: string) => ({
  get: within(20_000, inOwnWords(microService.get, refusalTitle)),
  post: within(35_000, inOwnWords(microService.post, refusalTitle)),
})

/** The micro-services of the bank's schemes for staff and pensioners. A refusal is told as on a pensioner's screens. */
export const schemeService = serviceOf()
