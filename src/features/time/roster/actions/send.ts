import { Happening } from '#base/happening'
import { textMessages } from '#base/texts'
import { t } from '#base/translate'
import { loading } from '#frame/loader'
import { alert } from '#frame/popups'
import { isRefusal, isUnreached, needNetwork, RequestError } from '#server/errors'
import type { Days } from '../roster.server'
import { refreshRoster, roster } from '../store'
import { afterRateCard, type RosterResult } from './results'

const { messageTitle } = textMessages

/** A request with the words for what can go wrong. */
export interface RosterStep<T> {
  /** An answer that holds nothing counts as a refusal. */
  request: () => Promise<T | undefined>
  refused: string
  /** Where the failure has no words of its own. */
  failed: string
  /** The request follows a change of the rate card, which every message then tells. */
  isSecond?: boolean
}

/** These days have been planned as the user wanted. */
export const planned = new Happening<[Days]>()

/** The days' plan has changed, or may have. `behind` is a message that the user reads first. */
function showAnew(behind: Promise<unknown>, more?: Days) {
  roster().set({ changes: roster().value.changes + 1 })
  refreshRoster({ more, behind })
}

/** Sends once, under the loader. Gives nothing where it has told the user of a failure. */
export async function attempt<T>({ request, refused, failed, isSecond }: RosterStep<T>) {
  if (!isSecond) await needNetwork()
  let told = { title: messageTitle.ohSnapTitle as string, message: refused }
  let isUnclear = false
  try {
    const answer = await request().finally(loading())
    if (answer !== undefined) return answer
  } catch (error) {
    if (!(error instanceof RequestError)) throw error
    isUnclear = isUnreached(error)
    const message = error.told || failed
    if (!isRefusal(error)) told = { title: messageTitle.errorTitle, message }
  }
  const failure = { isFailed: true, message: t(told.message) }
  const behind = alert({
    title: t(told.title),
    message: (isSecond ? afterRateCard(failure) : failure).message,
  })
  if (isUnclear) showAnew(behind)
  await behind
  return undefined
}

/** Tells what came of a change of the days' plan, and shows them anew. */
export async function tellChange({ isFailed, message }: RosterResult, days: Days) {
  if (!isFailed) planned.tell(days)
  const behind = alert({ title: t(isFailed ? messageTitle.error : messageTitle.success), message })
  showAnew(behind, days)
  await behind
}
