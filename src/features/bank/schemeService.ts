import { textMessages } from '#base/texts'
import { type Asked, microService } from '#server/servers'
import { fetchFailed } from './pensioner/pensionerService'

type Send = typeof microService.get

const asking =
  (usual: Asked, send: Send): Send =>
  (key, sent, reader, asked) =>
    send(key, sent, reader, { fallback: fetchFailed, ...usual, ...asked })

/** The micro-services of a scheme that tells of refusals under a title of its own. */
export const serviceOf = (title: string) => ({
  get: asking({ title, timeout: 20_000 }, microService.get),
  post: asking({ title, timeout: 35_000 }, microService.post),
})

/** The micro-services of the bank's schemes for staff and pensioners. A refusal is told as on a pensioner's screens. */
export const schemeService = serviceOf(textMessages.messageTitle.errorTitle)
