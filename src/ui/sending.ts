import { dropEntered, type Entered, unsentIn } from '#frame/entered'
import { alert, askToLose, makeWay } from '#frame/popups'
import { goingOut, keepWhileUnclear, onceGone, waitsPast } from '#frame/unsent'
import type { AnyView } from '#frame/view'
import { aborted, isSentBefore, isToLook } from '#server/errors'
import { unreadIn } from './entry'
import { formSent, showsWhatIsSent } from './renewal'

/** What the forms of one view share. */
interface Together {
  forms: {
    /** Gives what to call once a server has taken what the form holds now. */
    hold: () => () => void
    /** Without faults of its own, as that of files, it goes with any other. */
    isPart: boolean
  }[]
  /** The name under which the parts wait. */
  keepAs?: () => string | undefined
}

const together = new WeakMap<AnyView, Together>()

export function togetherIn(host: AnyView) {
  const known = together.get(host) ?? { forms: [] }
  together.set(host, known)
  return known
}

/**
 * The check of what may be incomplete, such as a draft, and of a view without a form: true unless a box holds what can't
 * be its value. Otherwise it tells the user, and leads there.
 */
export function checkReadable(view: AnyView) {
  const [first] = unreadIn(view)
  if (first) {
    const [box, message] = first
    const label = box.labels?.[0]?.textContent?.trim() ?? box.ariaLabel ?? ''
    alert({ title: label, message }).then(() => box.focus())
  }
  return !first
}

/** The compiler refuses a reply whose refusal nobody would notice. */
export type Judged<Reply, Given = Awaited<Reply>> = [
  Extract<Given, { code: unknown } | { Code: unknown }>,
] extends [{ isSaved: unknown }]
  ? 'main' extends Given
    ? string extends Given
      ? unknown
      : 'After a message, return false.'
    : unknown
  : 'The reader must give isSaved.'

export type Sent<Reply> = Exclude<Awaited<Reply>, false>

/**
 * What the user was told to look at comes into sight, and what they have entered waits. Who throws that away and enters the
 * same anew means another one: `forget` ends what is remembered of the first.
 */
function leaveToLook(view: AnyView, forget: () => void) {
  keepWhileUnclear(view, true)
  onceGone(view, forget)
  if (!showsWhatIsSent(view)) makeWay(view)
}

/** Runs `post`. Once a server has taken it, nothing of what the forms held before is unsent. */
export async function sendWith<Reply>(view: AnyView, forms: Together['forms'], post: () => Reply) {
  const settles = forms.map(({ hold }) => hold())
  let reply: Awaited<Reply>
  goingOut.add(view)
  try {
    reply = await post()
  } catch (error) {
    if (isToLook(error)) leaveToLook(view, error.forget)
    if (isSentBefore(error)) dropEntered(view)
    throw error
  } finally {
    goingOut.delete(view)
  }
  if (reply === false) throw aborted()
  const { isSaved } = (reply ?? {}) as { isSaved?: boolean }
  if (isSaved !== false) {
    // Unsent, it held the page still by itself.
    formSent()
    keepWhileUnclear(view, false)
    for (const settle of settles) settle()
  }
  return reply as Sent<Reply>
}

interface Ending {
  /** The forms that the request takes along. */
  sent?: Entered[]
  /** Names what it leaves out. */
  loss?: string
}

/**
 * Runs a request that ends a step. Where something was entered for the step that doesn't go along, here or under the page's
 * other tabs, the user is asked first; it is gone once the step is done.
 */
export async function endStep<T>(view: AnyView, post: () => Promise<T>, { sent = [], loss }: Ending = {}) {
  const left = [...unsentIn([view]), ...waitsPast(history.state.step - 1)].filter(
    ({ place }) => !sent.some(one => one.place === place),
  )
  if ((left.length || loss) && !(await askToLose(loss))) throw aborted()
  const reply = await post()
  if ((reply as { isSaved?: boolean } | undefined)?.isSaved !== false) for (const one of left) one.letGo()
  return reply
}

/** `Form.send` for all that a view holds, which may be incomplete: a draft, the last step, or a view without a form. */
export async function sendAll<Reply>(view: AnyView, post: () => Reply & Judged<Reply>): Promise<Sent<Reply>> {
  if (!checkReadable(view)) throw aborted()
  return sendWith<Reply>(view, togetherIn(view).forms, post)
}
