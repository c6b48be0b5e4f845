import { after, pause } from '#base/scope'
import { t } from '#base/translate'
import { sessionVars } from '#base/vars'
import { unsentIn } from '#frame/entered'
import { isSettled } from '#frame/pages'
import { toastrMessage } from '#frame/toast'
import { giveUp, type KeptUnsent, unsentEntries, waitingEntries } from '#frame/unsent'
import type { AnyView } from '#frame/view'
import { startAnew } from '#frame/waiting'
import { hasArrived, isSentWith, type OpenChange, serversOf } from '#server/later'

/** A server that has a sign-in of its own: its feature's `SERVER.signIn.ts` signs the user in there, and tells nobody. */
const signIns = import.meta.glob<{ default: () => Promise<unknown> }>('../features/**/*.signIn.ts')

const signInsFor = (change: OpenChange) =>
  [...serversOf(change)].flatMap(server => {
    const file = Object.keys(signIns).find(name => name.endsWith(`/${server}.signIn.ts`))
    return file ? [signIns[file]!] : []
  })

function tellOf(title: string): unknown {
  // The first page may still be on its way.
  if (!isSettled()) return after(1000, () => tellOf(title))
  return toastrMessage({ type: 'success', title, message: t('What you sent here has arrived.') })
}

type Place = Pick<KeptUnsent, 'screen' | 'record' | 'address'>

/** Whether both stand on the same page or popup, for the same record. */
const isBeside = (one: Place, other: Place) =>
  one.screen === other.screen && one.record === other.record && one.address === other.address

/** One entry for each place where nothing stands but what went out with this change. */
function sentWith(change: OpenChange, entries: KeptUnsent[]) {
  const entered = entries.filter(({ title }) => title !== undefined)
  const beside = (one: Place) => entered.filter(other => isBeside(one, other))
  return entered.filter(one => beside(one)[0] === one && isSentWith(change, beside(one)))
}

const viewNamed = (name?: string) =>
  [...document.querySelectorAll<AnyView>('[role*="dialog"], #bodyRegion > *')].find(
    ({ localName }) => localName === name,
  )

/** The start doesn't wait for this. What the user has changed meanwhile stays: who sends it has the app look first. */
async function letGoLater(change: OpenChange) {
  for (const load of signInsFor(change)) await (await load()).default()
  if (!(await hasArrived(change))) return
  const entries = unsentEntries()
  for (const sent of sentWith(change, entries)) {
    const view = viewNamed(sent.screen)
    const isOpen = view && unsentIn([view]).length > 0
    // It may be open for another record.
    if (isOpen && entries.some(one => one.screen === sent.screen && !isBeside(one, sent))) continue
    sessionVars.unanswered?.delete(change[0])
    for (const waiting of waitingEntries()) if (isBeside(waiting, sent)) giveUp(waiting)
    if (isOpen) startAnew(view)
    tellOf(sent.title!)
  }
}

/**
 * Lets go of what was on its way when the phone ended the app, and has arrived. Where that can't be told soon it stays, and
 * who sends it again has the app look first.
 */
export async function withoutArrived(entries: KeptUnsent[], changes: OpenChange[] = []) {
  const look = async (change: OpenChange) => ((await hasArrived(change)) ? [change] : [])
  const [now, later] = [false, true].map(isLater =>
    changes.filter(change => signInsFor(change).length > 0 === isLater),
  )
  for (const change of later!) letGoLater(change).catch(() => {})
  const found = await Promise.race([Promise.all(now!.map(look)), pause(2000).then(() => [])])
  const arrived = found.flat()
  const over = arrived.flatMap(change => sentWith(change, entries))
  for (const title of new Set(over.map(one => one.title!))) after(1000, () => tellOf(title))
  return {
    entries: entries.filter(entry => !over.some(one => isBeside(entry, one))),
    changes: changes.filter(change => !arrived.includes(change)),
  }
}
