import { t } from '#base/translate'
import { loading } from '#frame/loader'
import { alert } from '#frame/popups'
import { aborted } from '#server/errors'
import { insist } from '#server/insist'

/** What is on show, and can be asked for once more, as a `Fetched`. */
interface Shown<T> {
  value?: T
  latest: () => T | Promise<T>
  /** Shows it as it is by now. */
  load: () => unknown
}

/** What comes anew with each answer tells nothing: a file's signature, or what goes back as it came. */
const written = (value: unknown) =>
  JSON.stringify(value, (name, held) => {
    if (name === 'asCame') return undefined
    return typeof held === 'string' ? held.replace(/^(https?:[^?]+)\?.*/, '$1') : held
  })

/** The pieces of text on show, with what holds them. */
function texts() {
  const found: [text: string, holder: HTMLElement][] = []
  for (const place of document.querySelectorAll('main, [role="dialog"]')) {
    const walker = document.createTreeWalker(place, NodeFilter.SHOW_TEXT)
    while (walker.nextNode()) {
      const text = walker.currentNode.nodeValue!.trim()
      if (text) found.push([text, walker.currentNode.parentElement!])
    }
  }
  return found
}

/** Leads to what didn't stand there before, and marks it for a moment. */
function pointOut(before: Set<string>) {
  const news = texts().filter(([text]) => !before.has(text))
  news[0]?.[1].scrollIntoView({ block: 'center' })
  const marked = { backgroundColor: 'var(--bs-warning-bg-subtle)' }
  for (const [, holder] of news) holder.animate([marked, { ...marked, offset: 0.8 }, {}], 4000)
}

/**
 * For a decision on what others may change meanwhile: looks at it once more, just before the decision goes out. Where
 * `about` gives something else by now, the user is told and sees that, and the caller goes no further.
 */
export async function asRead<T>(
  shown: Shown<T>,
  about: (value: NonNullable<T>) => unknown = value => value,
  message = 'It has changed since you opened it. Please check it again.',
) {
  const writtenOf = (value?: T | null) => written(value ? about(value) : undefined)
  const before = writtenOf(shown.value)
  const now = await insist(async () => shown.latest(), 'This request could not be loaded again.')
  if (writtenOf(now) === before) return
  const known = new Set(texts().map(([text]) => text))
  // Who goes on after the message decides on what it is by now.
  await Promise.resolve(shown.load()).finally(loading())
  await alert({ title: t('Something has changed'), message: t(message) })
  pointOut(known)
  throw aborted()
}
