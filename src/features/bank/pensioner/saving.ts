import { alert } from '#frame/popups'
import { t, type View } from '#frame/view'
import { type Read, reply, unread } from '#server/read'
import { fetchFailed, pensionerService, tellError } from './pensionerService'

const outcome = reply(unread)

/** Sends a change, and gives the reply whether it was accepted or not. */
export const sendChange = (key: string, sent: object) =>
  pensionerService.post(key, sent, outcome, { anyCode: true, timeout: 30_000 })

/** Any reply closes an edit popup, with true where the change was accepted. */
export function closeAndTell(
  popup: View<unknown, boolean>,
  { code, message }: Read<typeof outcome>,
  savedText: string,
) {
  popup.close(code === 1)
  return code === 1 ? alert({ message: t(message || savedText) }) : tellError(message || fetchFailed)
}

export function formOf(parts: Record<string, string | File>) {
  const form = new FormData()
  for (const [name, part] of Object.entries(parts)) form.append(name, part)
  return form
}
