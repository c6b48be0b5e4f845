import { after, pause } from '#base/scope'
import { t } from '#base/translate'
import { isSettled } from '#frame/pages'
import { toastrMessage } from '#frame/toast'
import type { KeptUnsent } from '#frame/unsent'
import { hasArrived, isSentWith } from '#server/later'
import type { OpenChanges } from '#server/lostAnswer'

function tellOf(title: string): unknown {
  // The first page may still be on its way.
  if (!isSettled()) return after(1000, () => tellOf(title))
  return toastrMessage({ type: 'success', title, message: t('What you sent here has arrived.') })
}

/**
 * Lets go of what was on its way when the phone ended the app, and has arrived. Where that can't be told soon it stays, and
 * who sends it again has the app look first.
 */
export async function withoutArrived(entries: KeptUnsent[], changes: OpenChanges = []) {
  const look = async (change: (typeof changes)[number]) => ((await hasArrived(change)) ? [change] : [])
  const found = await Promise.race([Promise.all(changes.map(look)), pause(2000).then(() => [])])
  const arrived = found.flat()
  const entered = entries.filter(({ title }) => title !== undefined)
  // Another form beside it may hold something else.
  const isOver = (screen?: string) =>
    arrived.some(change =>
      isSentWith(
        change,
        entered.filter(one => one.screen === screen),
      ),
    )
  const titles = entered.flatMap(({ title, screen }) => (title && isOver(screen) ? [title] : []))
  for (const title of new Set(titles)) after(1000, () => tellOf(title))
  return {
    entries: entries.filter(({ screen }) => !isOver(screen)),
    changes: changes.filter(change => !arrived.includes(change)),
  }
}
