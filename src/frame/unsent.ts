import { Happening } from '#base/happening'
import { t } from '#base/translate'
import { user } from '#base/user'
import type { Confirm } from './confirm.popup'
import { type Entered, waiting } from './entered'
import { openerUsed } from './opener'
import { pageOnShow, placeOfView, recordOf } from './places'
import type { AnyView } from './view'

/** Where something was entered. */
interface Origin {
  /** Of the screen, for the user who has to open it again. */
  title?: string
  /** What was pressed for it, for the user. */
  under?: string
  /** The button of the page that has opened it at once, and does so again. */
  opener?: string
  /** The page or popup that it belongs to. */
  screen?: string
  /** The address of its page. */
  address?: string
}

interface Entry extends Origin {
  /** What was entered, or what reads it where it changes by itself. Nothing where there is nothing. */
  held: () => unknown
  /** What its record held there, which somebody else may change meanwhile. */
  known?: object
  /** Where it stands, or stood last. Without one it waits for its screen to be opened again. */
  view?: Element
  /** When it was entered, where it has come back and nobody has gone on with it. */
  since?: number
  /** It went out then, and nobody knows whether it has arrived. */
  isUnclear?: boolean
  /** It waits for the way back to this step of the history. */
  keptAt?: number
}

/**
 * What was entered and not sent, by its place. It stands in a view and goes with that, except
 * - what waits for the way back to its page (`keptAt`),
 * - what went out, and its user has left to look whether it has arrived (`isUnclear`),
 * - what was there as the phone ended the app: it has no view until its screen is opened again.
 */
const entries = new Map<string, Entry>()

/** What has no title was only chosen beside that, such as a step, and goes with it. */
export const isEntered = ({ title }: Origin) => title !== undefined

const isWaiting = (entry: Entry) => !entry.view && isEntered(entry)

/** Something waits from now on for its screen to be opened again. */
export const returned = new Happening()

/** Something was sent or given up: what is written down of it has to go at once. */
export const forgotten = new Happening()

/** Some of what has come back stands in this view, as it was entered then. */
export const takenUp = new Happening<[view: Element, place: string, since?: number, isUnclear?: boolean]>()

/** Somebody else has changed the record on which the user had begun to work in this view. */
export const recordChanged = new Happening<[view: Element]>()

/** The screens on which something was forgotten a moment ago. */
const emptied = new Set<string | undefined>()

/** By screen, what ends with all that is entered there. */
const endings = new Map<string | undefined, () => void>()

export const onceGone = (view: Element, end: () => void) => endings.set(screenOf(view), end)

function forget(place: string) {
  const screen = entries.get(place)?.screen
  if (!entries.delete(place)) return
  // A list that moves its rows keeps them anew in a moment.
  if (!emptied.size) setTimeout(tellForgotten)
  emptied.add(screen)
}

function tellForgotten() {
  const entered = unsentEntries().filter(isEntered)
  const isOver = (screen?: string) => emptied.has(screen) && !entered.some(one => one.screen === screen)
  for (const [screen, end] of endings) {
    if (!isOver(screen)) continue
    endings.delete(screen)
    end()
  }
  // What was chosen beside it, such as a tick, is not for the next one.
  for (const [place, entry] of entries) {
    const isBeside = !isEntered(entry) && isOver(entry.screen)
    if (!entry.view && (isBeside || !entered.length)) entries.delete(place)
  }
  emptied.clear()
  forgotten.tell()
}

export interface KeptUnsent extends Omit<Entry, 'held' | 'view' | 'keptAt'> {
  place: string
  held: unknown
}

/** The views from which something is going out: if the phone ends the app now, nobody knows whether it has arrived. */
export const goingOut = new WeakSet<Element>()

/** All that would be lost with the app; nothing where the user has entered nothing. */
export function unsentEntries(): KeptUnsent[] {
  const all = [...entries].map(([place, entry]) => {
    const { held, view, keptAt: _, ...kept } = entry
    const isUnclear = entry.isUnclear || (!!view && goingOut.has(view)) || undefined
    return { ...kept, place, held: held(), isUnclear }
  })
  const kept = all.filter(({ held }) => held !== undefined)
  return kept.some(isEntered) ? kept : []
}

export function takeBackEntries(kept: KeptUnsent[]) {
  for (const { place, held, ...entry } of kept) entries.set(place, { held: () => held, ...entry })
  returned.tell()
}

export interface Waiting extends Origin, Pick<Entry, 'since' | 'isUnclear'> {
  places: string[]
}

/** What has come back for screens that the user has yet to open. */
export function waitingEntries(): Waiting[] {
  const all = new Map<string, Waiting>()
  for (const [place, entry] of entries) {
    if (!isWaiting(entry)) continue
    const key = [entry.title, entry.under, entry.screen, entry.address].join()
    const places = [...(all.get(key)?.places ?? []), place]
    all.set(key, { ...entry, places })
  }
  return [...all.values()]
}

/** The user gives up what waits there, or it has gone with something else. */
export function giveUp(...places: string[]) {
  for (const place of places) forget(place)
}

/** The page on show can't be had without what led to it: its list names what waits there. */
export function waitsAt(list: string) {
  const address = location.hash.slice(1)
  for (const entry of entries.values())
    if (isWaiting(entry) && entry.address === address) Object.assign(entry, { address: list, opener: '' })
}

/** The login is over. */
export function forgetEntries() {
  entries.clear()
  unclear.clear()
  endings.clear()
}

export const unsentAt = (place: string) => entries.get(place)?.held()

/** What the record held then for what waits there. */
export const knownAt = (place: string) => entries.get(place)?.known

/** Gives a view what waits for it. */
export function takeUp(place: string, view: Element, isKept = false) {
  const entry = entries.get(place)
  if (!entry) return
  const isBack = isWaiting(entry)
  entry.view = view
  if (isKept) entry.keptAt ??= stepOfNow()
  if (isBack) takenUp.tell(view, place, entry.since, entry.isUnclear)
  return entry.held() as object | undefined
}

/** Whether something that was entered waits under a name that begins so. */
export const waitsUnder = (beginning: string) =>
  [...entries].some(([place, entry]) => isEntered(entry) && place.startsWith(beginning) && entry.held())

function titleOf(view: Element) {
  const heading = (view.closest('[role*="dialog"]') ?? document).querySelector('h1, h2')
  // A page's may have a person's code or state below it.
  return (heading?.querySelector('h1 > span') ?? heading)?.textContent?.trim() ?? ''
}

const screenOf = (view: Element) => view.closest('[role*="dialog"], #bodyRegion > *')?.localName

/** Where a password is typed, nothing is written down. */
const isSecret = (view: Element) => !!view.querySelector('[autocomplete*="password"]')

function originOf(view: Element, place: string, screen = view): Origin {
  const { under, opener } = view.closest<HTMLElement>('[data-under]')?.dataset ?? {}
  const before = entries.get(place)
  return {
    // What has just come back isn't drawn yet, and a page no longer knows from where it was opened.
    title: titleOf(screen) || before?.title,
    under: under || before?.under,
    opener,
    screen: screenOf(screen),
    address: location.hash.slice(1),
  }
}

const stepOfNow = (): number => history.state.step

/** Nothing `held` leaves nothing there. What `isKept` waits for the way back to its page. */
export function keepUnsent(
  place: string,
  held: object | undefined,
  view: Element,
  { isKept = false, known }: { isKept?: boolean; known?: object } = {},
) {
  if (!held || !user || isSecret(view)) return forget(place)
  const before = entries.get(place)
  // Until it has arrived, nobody knows better.
  const { since, isUnclear } = before?.isUnclear ? before : {}
  const keptAt = isKept ? (before?.keptAt ?? stepOfNow()) : undefined
  entries.set(place, { ...originOf(view, place), held: () => held, known, view, since, isUnclear, keptAt })
}

/** What is told before something goes that was entered there; nothing where nothing was. */
export const lossUnder = (tab?: string) =>
  tab ? t('What you have entered under “{tab}” has not been saved.', { tab }) : undefined

/** What waits for the way back to a later step of the history than this one. */
export const waitsPast = (step: number) =>
  [...entries].flatMap(([place, { keptAt = -1, view, title, under, held }]): Entered[] => {
    if (keptAt <= step || !view || isUnclear(view) || !held()) return []
    const loss = view.isConnected ? undefined : lossUnder(under || title)
    return [{ isUnsent: true, place, loss, letGo: () => forget(place) }]
  })

/** The views from which something went out of which nobody knows whether it has arrived. */
const unclear = new Set<Element>()

/** While the user may go to look whether what this view has sent has arrived, what was entered there waits for their return. */
export const keepWhileUnclear = (view: Element, isSo: boolean) =>
  isSo ? unclear.add(view) : unclear.delete(view)

/** Whether this is such a view, or holds one. */
export const isUnclear = (place: Node) => [...unclear].some(view => place.contains(view))

waiting.past = waitsPast

waiting.by = (place = '', step) => (entries.get(place)?.keptAt ?? Infinity) <= step

waiting.beyond = (view, places) =>
  places.some(place => place.contains(view) && isUnclear(place)) &&
  [...entries.values()].some(entry => entry.view === view && entry.title && entry.held())

function leaveWaiting(place: string, { view: _, ...entry }: Entry) {
  const left = entry.held()
  entries.set(place, { ...entry, held: () => left, since: Date.now(), isUnclear: true })
  returned.tell()
}

/** The user has left the view, or its list moves it: then it keeps it anew. */
export function forgetWith(view: AnyView, place: string) {
  const entry = entries.get(place)
  if (entry?.view !== view) return
  // What has just been left is a tree of its own.
  if (entry.held() && !view.isConnected && isUnclear(view.getRootNode())) leaveWaiting(place, entry)
  else forget(place)
}

interface Staying<T> {
  /** A name of its own, in place of where the view stands. What was entered moves with it. */
  as?: () => string
  /** It was entered, and not just chosen beside that, such as a step. */
  isEntered?: boolean
  /** The screen that the user has to open for it, where that isn't the view's own. */
  screen?: Element
  /** It waits also where the user leaves the view. */
  isKept?: () => boolean
  /** Gives nothing where there is nothing to keep. */
  get: () => T | undefined
  set: (held: T) => unknown
}

/** For what a screen holds beside its forms: it stands there again after the phone has ended the app. */
export function stays<T>(
  view: AnyView,
  name: string,
  { as, isEntered, screen, isKept, get, set }: Staying<T>,
) {
  let place = ''
  let title = ''
  const entry: Entry = {
    held: get,
    view,
    get title() {
      // A screen has none before it is drawn.
      if (isEntered) title ||= titleOf(screen ?? view)
      return isEntered ? title : undefined
    },
  }
  view.addController({
    hostConnected() {
      if (!place) {
        place = `${as?.() ?? placeOfView(view)}, ${name}`
        const held = takeUp(place, view)
        if (held !== undefined) set(held as T)
      }
      const { title: _, ...origin } = originOf(view, place, screen)
      Object.assign(entry, origin, { view })
      entries.set(place, entry)
    },
    hostUpdate() {
      const next = as ? `${as()}, ${name}` : place
      const isThere = entries.get(next)?.held() !== undefined
      // The next page is on its way.
      if (entry.address !== location.hash.slice(1)) return
      // What waits there already stays, and comes back to a screen that has nothing.
      if (next === place || isThere === (get() !== undefined)) return
      if (isThere) set(takeUp(next, view) as T)
      forgetWith(view, place)
      place = next
      entries.set(place, entry)
    },
    hostDisconnected() {
      // The next page's title isn't there yet.
      if (isKept?.()) title ||= titleOf(screen ?? view)
      // A tap on what waits for this page finds it as it was chosen.
      else if (!isEntered && waitingEntries().some(({ address }) => address === entry.address))
        entry.view = undefined
      else forgetWith(view, place)
    },
  })
}

/** For what many screens go by, such as a chosen year. It goes with what was entered: `unsentAt` gives it after a new start. */
export const keepBeside = (place: string, held: () => unknown) =>
  entries.set(place, { held, view: document.body })

/** A remark on the record of the popup or the page below it. Without one nobody could tell to which it belongs. */
export function keepRemark(question: Confirm) {
  const { about, title } = question.options
  const popup = [...document.querySelectorAll<AnyView>('[role*="dialog"]')].at(-2)
  const page = pageOnShow()
  const below = popup ?? page
  // On a page it may be about one row of many.
  const ofPage = () => !openerUsed().row && recordOf([page?.options, page?.given])
  const record = about || (popup ? recordOf(popup.options) : ofPage())
  if (!below || !record) return
  stays<string>(question, 'remark', {
    as: () => [below.localName, record, title].join(' '),
    isEntered: true,
    screen: below,
    get: () => (question.isUnsent ? question.remark : undefined),
    set: remark => {
      question.remark = remark
    },
  })
}
