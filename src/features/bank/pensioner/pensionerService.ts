import { textMessages } from '#base/texts'
import { needNetwork } from '#server/errors'
import { microService } from '#server/servers'

const { errorTitle } = textMessages.messageTitle

export const fetchFailed = 'Some error in fetching data.'

type Send = typeof microService.get

const inOwnWords =
  (send: Send): Send =>
  async (key, sent, reader, asked = {}) => {
    if (!asked.quiet) await needNetwork(errorTitle)
    return send(key, sent, reader, { title: errorTitle, fallback: fetchFailed, ...asked })
  }

/** The micro-services, with the words in which the pensioners' screens tell of a refusal or a missing network. */
export const pensionerService = { get: inOwnWords(microService.get), post: inOwnWords(microService.post) }
