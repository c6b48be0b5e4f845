import { textMessages } from '#base/texts'
import { track } from '#device/analytics'
import { returnTo } from '#frame/pages'
import { tell } from '#frame/popups'
import type { AnyView } from '#frame/view'
import { updateNotificationCount } from '#session/pendingActions'
import { sendAll } from '#ui/sending'
import { type AllowanceClaim, applyClaim, type Saving } from './save.server'

interface Submission extends Saving {
  /** Stands over a success, where that isn't "Success". */
  title?: string
  /** Told where the reply has no words of its own. */
  whenSaved?: string
  /** The label under which an applied claim is counted. */
  event?: string
}

const { success, errorTitle } = textMessages.messageTitle

/** Sends a form's claim and tells how that went. Only a success leaves the form. */
export async function submitAllowance(form: AnyView, submission: Submission, claim: AllowanceClaim) {
  const { title = success, whenSaved = 'Your claim has been saved.', event } = submission
  const { isSaved, message, hasData } = await sendAll(form, () => applyClaim(submission, claim))
  if (isSaved) updateNotificationCount().catch(() => {})
  if (event && hasData) track('claims', 'applied', event)
  await tell(message || whenSaved, isSaved ? title : errorTitle)
  if (isSaved && !form.signal.aborted) returnTo('claims')
}
