import { aborted, networkError } from '#server/errors'
import type { microService } from '#server/servers'
import { pensionerService } from './pensioner/pensionerService'

type Send = typeof microService.get

const within =
  (timeout: number, send: Send): Send =>
  async (key, sent, reader, asked = {}) => {
    if (asked.quiet || navigator.onLine) return send(key, sent, reader, { timeout, ...asked })
    await networkError()
    throw aborted()
  }

/** The micro-services of the bank's schemes for staff and pensioners. A refusal is told as on a pensioner's screens. */
export const schemeService = {
  get: within(20_000, pensionerService.get),
  post: within(35_000, pensionerService.post),
}
