import { t } from '#base/translate'
import { toastAlert } from '#frame/toast'
import { reply, unread } from './read'
import { type Asked, microService } from './servers'

interface Change extends Asked {
  /** Said in a notice once the server has taken it, unless that has words of its own. Without it nothing is said. */
  done?: string
  /** For how long the notice stays, in milliseconds. */
  stays?: number
}

/** Sends a change to the micro-services and says how it went. Goes on, with the server's words, only where it was taken. */
export async function change(key: string, body: object, { done, stays, ...asked }: Change = {}) {
  const { message } = await microService.post(key, body, reply(unread), asked)
  if (done) toastAlert(t(message || done), stays)
  return message
}
