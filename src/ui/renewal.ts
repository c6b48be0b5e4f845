import type { ReactiveController } from 'lit'
import { today } from '#base/days'
import { Happening } from '#base/happening'
import { lookAgain } from '#base/lookAgain'
import { whenNetworkIsBack } from '#base/networkBack'
import { unsentIn } from '#frame/entered'
import { keepFocus } from '#frame/focus'
import { layer } from '#frame/layers'
import { currentPage } from '#frame/pages'
import { popupsClosed } from '#frame/popups'
import { isUnclear } from '#frame/unsent'
import type { AnyView } from '#frame/view'
import { countAgain } from '#session/pendingActions'

/** What was asked for so many ms ago is still of now. */
const freshFor = 60_000

/** Something fetched that can be asked for anew where it stands. */
interface Part {
  askedAt?: AskedAt
  /** The answer is dropped where `isHeld` says so by then. */
  renew: (isHeld: () => boolean) => unknown
  /** A form goes by it, or starts with it, and adds nothing to it. */
  readonly isForForm?: boolean
}

export interface AskedAt {
  time: number
  day: string
}

export const askedNow = (): AskedAt => ({ time: Date.now(), day: today() })

export const isFresh = ({ time, day }: AskedAt) => day === today() && Date.now() - time < freshFor

const parts = new Map<Part, AnyView>()
/** Those that a form beside them adds to. */
const added = new Map<Part, AnyView>()
/** What the user is at work on, beside what is entered: such as rows that are ticked. */
const held = new Map<() => boolean, AnyView>()

const whileShown = <T>(shown: Map<T, AnyView>, part: T, host: AnyView): ReactiveController => ({
  hostConnected: () => shown.set(part, host),
  hostDisconnected: () => shown.delete(part),
})

/** Renews the part whenever what is on show may be old; one that is added to also while something is entered. */
export const keepOfNow = (host: AnyView, part: Part, isAddedTo = false) =>
  host.addController(whileShown(isAddedTo ? added : parts, part, host))

/** The host's page stays as it is while `isHeld` says so. */
export const holdStill = (host: AnyView, isHeld: () => boolean) =>
  host.addController(whileShown(held, isHeld, host))

/** Whether the popup of a form also holds the list to which that adds, such as comments. */
export function showsWhatIsSent(view: Element) {
  const popup = view.closest('[role*="dialog"]')
  return [...added].some(([{ isForForm }, host]) => !isForForm && popup?.contains(host))
}

let sent = 0

/** A server has taken a form: an answer that is on its way doesn't know of it. */
export const formSent = () => {
  sent++
}

/** Tells whether that has happened since. */
function watchForms() {
  const before = sent
  return () => sent !== before
}

const isHeldStill = (place: Element) => [...held].some(([isHeld, host]) => place.contains(host) && isHeld())

/** Whether the user is at work on something there that must not change under them. */
export const isAtWork = (place: Element) => isHeldStill(place) || unsentIn([place]).length > 0

/** `isToLook` leaves alone what a form there goes by, but not what the user looks at beside it. */
function renewIn(place: Element, isOld: (part: Part) => boolean, isToLook = false) {
  const isSent = watchForms()
  const isBusy = isToLook ? isHeldStill : isAtWork
  const isHeld = () => isSent() || isBusy(place)
  if (isBusy(place)) return
  for (const [part, host] of [...parts])
    if (place.contains(host) && isOld(part) && !(isToLook && part.isForForm)) part.renew(isHeld)
}

const lookLater = () => lookAgain.tell(true)

/** Nothing that the user is at work on changes under them: neither what a popup was opened for, nor a form's choices. */
lookAgain.listen(async isWanted => {
  if (isWanted && !navigator.onLine) whenNetworkIsBack(lookLater)
  const mayAsk = () => !document.hidden && navigator.onLine
  const isOld = ({ askedAt }: Part) => !!askedAt && (isWanted || !isFresh(askedAt))
  if (mayAsk()) for (const part of added.keys()) if (isOld(part)) part.renew(watchForms())
  const page = currentPage()
  // The popup that had no clear answer shows by itself what has become of it, and so does what it was opened from.
  await popupsClosed(popup => isWanted && mayAsk() && renewIn(popup, isOld))
  if (!mayAsk() || page !== currentPage()) return
  renewIn(layer('bodyHeightRegion'), isOld, isWanted && !!page && isUnclear(page))
  // The page's own parts may have counted by now.
  countAgain(isWanted ? 1000 : freshFor)
})

const isPlain = (value: unknown): value is Record<string, unknown> =>
  Object.getPrototypeOf(value ?? 0) === Object.prototype

/** Amounts and moments are the same where they are written so. */
const isWritten = (value: unknown): value is { toJSON: () => unknown } =>
  value instanceof Object && 'toJSON' in value

/** Whether two answers hold the same. What is neither a value, a list, a map nor a record counts as another. */
function isSame(a: unknown, b: unknown): boolean {
  if (Object.is(a, b)) return true
  if (isWritten(a) && isWritten(b)) return a.toJSON() === b.toJSON()
  if (a instanceof Map && b instanceof Map) return isSame([...a], [...b])
  if (Array.isArray(a) && Array.isArray(b))
    return a.length === b.length && a.every((value, index) => isSame(value, b[index]))
  if (!isPlain(a) || !isPlain(b)) return false
  const names = Object.keys(a)
  return names.length === Object.keys(b).length && names.every(name => isSame(a[name], b[name]))
}

/** What changes in the records themselves doesn't reach their copy. */
function copyOf(value: unknown): unknown {
  if (Array.isArray(value)) return value.map(copyOf)
  if (value instanceof Map) return new Map([...value].map(([name, held]) => [name, copyOf(held)]))
  if (!isPlain(value)) return value
  return Object.fromEntries(Object.entries(value).map(([name, held]) => [name, copyOf(held)]))
}

/** Tells whether a record on show has changed since, as by a like: an answer that is on its way doesn't know of it. */
export function watchRecords(shown: unknown) {
  const before = copyOf(shown)
  return () => !isSame(shown, before)
}

/** The new answer, with all of the old one that still holds: a row that is chosen or unfolded stays so. */
export function merged<T>(before: T | undefined, answer: T): T {
  if (isSame(before, answer)) return before as T
  if (!Array.isArray(before) || !Array.isArray(answer)) return answer
  // Thousands of rows that have all changed would take long to compare with each other.
  const places = new Map(before.map((row, index) => [JSON.stringify(row), index] as const).reverse())
  let next = 0
  const rows = answer.map(row => {
    const at = places.get(JSON.stringify(row)) ?? -1
    if (at < next || !isSame(before[at], row)) return row
    next = at + 1
    return before[at]
  })
  return rows as T
}

/** How many more rows stand before the first one that both have. */
export function leadOf<T>(before: T[], rows: T[]) {
  const first = before.findIndex(row => rows.includes(row))
  return first < 0 ? 0 : rows.indexOf(before[first]!) - first
}

/** The field of a page that the user types in, where it is in sight. */
function typedIn() {
  const field = document.activeElement
  if (!field?.matches('main :is(textarea, input:not([type="checkbox"], [type="radio"]))')) return
  const { top, bottom } = field.getBoundingClientRect()
  return top >= 0 && bottom <= innerHeight ? field : undefined
}

/** Gives what the user reads, where it is still there. */
type Read = () => Element | undefined

/** Long lists add their rows in sight: each is found also where it is drawn anew in another part. */
export const rowsRead = new Happening<[rows: Read[]]>()

const ifThere = (element: Element) => (element.isConnected ? element : undefined)

const heightOf = (element?: Element) => element?.getBoundingClientRect().top ?? 0

/** What the user types in, else all that they may read. */
function placesRead(): Read[] {
  const typed = typedIn()
  if (typed) return [() => ifThere(typed)]
  if (!scrollY) return []
  const places: Read[] = []
  rowsRead.tell(places)
  for (const height of [0.5, 0.35, 0.65]) {
    const seen = document.elementFromPoint(innerWidth / 2, innerHeight * height)
    // A popup that grows moves nothing on the page below it.
    if (!seen || !layer('bodyHeightRegion').contains(seen)) continue
    // What holds others and begins above the screen, as the space between two cards does, would not tell.
    if (heightOf(seen) >= 0 || !seen.childElementCount) places.push(() => ifThere(seen))
  }
  return places
}

/** Draws the host anew, and leaves what the user types in or reads in its place: not every browser does so by itself. */
export async function drawInPlace(host: AnyView) {
  const fromMiddle = ({ height }: { height: number }) => Math.abs(height - innerHeight / 2)
  const places = placesRead()
    .map(find => ({ find, height: heightOf(find()) }))
    .sort((a, b) => fromMiddle(a) - fromMiddle(b))
  host.requestUpdate()
  await host.updateComplete
  const { style } = document.documentElement
  // A browser that does so by itself would do it twice.
  style.overflowAnchor = 'none'
  keepFocus(() => {
    for (const { find, height } of places) {
      const element = find()
      if (element) return scrollBy(0, heightOf(element) - height)
    }
  })
  style.overflowAnchor = ''
}
