import { alert, tellError } from '#frame/popups'
import { t, type View } from '#frame/view'
import type { Read } from '#server/read'
import { outcome } from '#server/read'
import { fetchFailed, pensionerService } from './pensionerService'

/** Sends a change, and says whether it was accepted. */
export const sendChange = (key: string, sent: object) =>
  pensionerService.post(key, sent, outcome, { anyCode: true, timeout: 30_000 })

/** An accepted change closes its popup, with true. After a refusal the popup stays, filled as it is. */
export function closeAndTell(
  popup: View<unknown, boolean>,
  { isSaved, message }: Read<typeof outcome>,
  savedText: string,
) {
  if (!isSaved) return tellError(message || fetchFailed)
  popup.close(true)
  return alert({ message: t(message || savedText) })
}
