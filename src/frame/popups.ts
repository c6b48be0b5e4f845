import { html } from 'lit'
import { firstTexts } from '#base/firstTexts'
import { pause, sessionSignal } from '#base/scope'
import { t } from '#base/translate'
import { user } from '#base/user'
import { sessionVars } from '#base/vars'
import type { Alert, AlertOptions } from './alert.popup'
import { brokenState, wayOut } from './broken'
import type { Confirmed, ConfirmOptions } from './confirm.popup'
import { type Entered, hostOf, unsentIn, waiting } from './entered'
import { focusAnswer, typingRests } from './focus'
import { layer, layers, showLayer } from './layers'
import { isCovered, isPageLeft, loading } from './loader'
import { isOutdated } from './newVersion'
import { openerUsed } from './opener'
import { inTime, loadedScreen, loadScreen } from './screens'
import { startAnew } from './steps'
import { type Given, makeView, type OptionsOf, type ResultOf, type View } from './view'

declare global {
  interface SessionVars {
    popupOpened: 'firstlevel' | 'secondlevel' | 'thirdlevel'
  }
}

const levels = [
  { region: 'popupRegion', opened: 'firstlevel' },
  { region: 'popupRegionSecond', opened: 'secondlevel' },
  { region: 'popupRegionThird', opened: 'thirdlevel' },
] as const

type Level = 0 | 1 | 2

/** A popup that `mustAnswer` can't be left, and no other one takes its place. */
type Popup = View & { mustAnswer?: boolean }

interface Open {
  view: Popup
  closed: Promise<unknown>
  /** Closes it whatever it holds; its own `close` asks first where something entered would be lost. */
  end: (result?: unknown) => void
  /** A message has a layer of its own. */
  message?: 'telling' | 'asking'
}

/** The popups on show, by their layers. */
const open = new Map<HTMLElement, Open>()

type Name = keyof Popups

/** `signal` takes the popup away again. */
type Opening<N extends Name> = [...Given<OptionsOf<Popups[N]>>, signal?: AbortSignal]

const opener =
  (level: Level) =>
  <N extends Name>(name: N, ...[options, signal]: Opening<N>) =>
    show(level, name, options, signal as AbortSignal | undefined) as Promise<ResultOf<Popups[N]> | undefined>

/**
 * Opens a feature's dialog. Settles when it has closed, with the result that it gave. It stays shut where the page was
 * left while its code, or the answer that it follows from, was still on its way.
 */
export const showPopup = opener(0)
/** Opens a dialog over it. */
export const showSecondPopup = opener(1)
/** Opens what must cover everything. */
export const showThirdPopup = opener(2)

const holds = (view?: Popup) => !!view?.mustAnswer && !view.isBroken

async function show(level: Level, name: string, options: unknown, signal?: AbortSignal) {
  const login = sessionSignal()
  const opener = openerUsed()
  const screen = loadedScreen('popup', name) ?? (await insistOnCode(() => loadScreen('popup', name)))
  if (!screen) return
  const view: Popup = makeView(screen, options ?? {}, brokenPopup)
  const region = layer(levels[level].region)
  const resting = typingRests()
  if (resting) await resting
  while (holds(open.get(region)?.view)) await open.get(region)!.closed
  const isOver = () => signal?.aborted || ((login.aborted || isPageLeft()) && !view.mustAnswer)
  if (isOver() || (wouldLose([region]) && (!(await mayLeave([region])) || isOver()))) return
  open.get(region)?.end()
  sessionVars.popupOpened = levels[level].opened
  Object.assign(view.dataset, opener)
  const closed = put(view, region)
  showLayer(region, true)
  const { end } = open.get(region)!
  signal?.addEventListener('abort', () => end(), { once: true })
  return closed
}

interface Cause {
  /** The user has just raised it: it comes at once, also while they type. */
  isRaised?: boolean
  /** Takes the message back. */
  signal?: AbortSignal
}

const isSame = (shown: Popup, { title, message }: AlertOptions) => {
  const told = shown.options as AlertOptions
  return told.title === title && told.message === message
}

/**
 * Opens a message over all that is open, and at least on the second level. It stands over the cover, too: what the page
 * waits for may be its answer.
 */
function showMessage(
  name: 'alert' | 'confirm',
  options: object,
  message: Open['message'],
  { isRaised, signal }: Cause = {},
) {
  // Nobody has to read the same twice.
  for (const shown of [...open.values()])
    if (shown.message === 'telling' && isSame(shown.view, options)) shown.end()
  const region = Object.assign(document.createElement('div'), { className: 'layer', hidden: true })
  const view: Popup = makeView(loadedScreen('popup', name)!, options, brokenPopup)
  view.dataset.under = openerUsed().under
  const appear = () => {
    if (open.get(region)?.view !== view) return
    const lowest = isCovered() ? 'loaderRegion' : 'popupRegionSecond'
    layers()
      .findLast(below => open.has(below) || below.id === lowest)!
      .after(region)
    showLayer(region, true)
    view.updateComplete.then(() => document.activeElement === view && focusAnswer(view))
  }
  const closed = put(view, region, message)
  signal?.addEventListener('abort', () => open.get(region)?.end(), { once: true })
  const resting = isRaised ? undefined : typingRests()
  if (resting) resting.then(appear)
  else appear()
  return closed
}

function put(view: Popup, region: HTMLElement, message?: Open['message']) {
  let end!: Open['end']
  const closed = new Promise(resolve => {
    end = result => {
      const shown = open.get(region)
      if (shown?.end !== end) return
      open.delete(region)
      showLayer(region, false)
      if (message) region.remove()
      shown.view.remove()
      resolve(result)
    }
  })
  open.set(region, { view, closed, end, message })
  place(view, region)
  return closed
}

function place(view: Popup, region: HTMLElement) {
  const { end } = open.get(region)!
  view.closing = result => {
    if (result !== undefined || !lostWith([region]).length) end(result)
    else mayLeave([region]).then(isMeant => isMeant && end())
  }
  view.tabIndex = -1
  view.role ??= 'dialog'
  view.ariaModal = 'true'
  region.replaceChildren(view)
}

/** Puts a popup in its own place, as it first opened. */
export function openAnew(view: Popup) {
  const region = view.parentElement!
  const anew: Popup = makeView(view.constructor as new () => View, view.options, brokenPopup)
  Object.assign(anew.dataset, view.dataset)
  open.get(region)!.view = anew
  place(anew, region)
  anew.focus({ preventScroll: true })
}

function brokenPopup(view: View) {
  view.className = 'modal show d-block'
  view.ariaLabel = t('This did not load')
  return html`<div class="modal-dialog modal-dialog-centered">
    <div class="modal-content">${brokenState(wayOut(t('Close'), () => view.close()))}</div>
  </div>`
}

/**
 * Fetches code that the user waits for, and offers to try again for as long as it can't be had. Nothing where the user
 * gives up, or wants something else by then.
 */
export async function insistOnCode<T>(fetch: () => Promise<T>, isWanted = () => true) {
  for (;;) {
    const fetching = fetch()
    const code = await inTime(fetching)
      .catch(() => undefined)
      .finally(loading())
    if (code || !isWanted() || (await offerNewVersion()) || !(await codeMissing(fetching))) return code
  }
}

/**
 * For code that can't be had: the web server may no longer have this window's version of the app. Gives whether that was
 * so, once the user has declined to load the new one.
 */
export async function offerNewVersion() {
  if (!(await isOutdated().finally(loading()))) return false
  const answer = await alert({
    title: t('The app has been updated'),
    message: t('Reload it to continue. You may have to sign in again.'),
    btnText: t('Reload'),
    secondBtnTxt: t('Cancel'),
  })
  if (answer === 'main' && (await mayDiscard(document.body))) await startAnew()
  return true
}

/** Whether to try again. Code that was only late answers that by itself. */
async function codeMissing(late: Promise<unknown>) {
  const arrival = new AbortController()
  late.then(
    () => arrival.abort(),
    () => {},
  )
  const question = {
    title: t('This page did not load'),
    message: t('Check your connection, then try again.'),
    btnText: t('Retry'),
    secondBtnTxt: t('Cancel'),
  }
  const answer = await alert(question, { signal: arrival.signal })
  return answer ? answer === 'main' : arrival.signal.aborted
}

const close = (level: Level) => open.get(layer(levels[level].region))?.end()

export const popupsClose = () => close(0)
/** The suite's other parts share this name: it stays, also uncalled. */
export const thirdPopupsClose = () => close(2)

function closeMessages(...kinds: Open['message'][]) {
  for (const { end, message } of [...open.values()].reverse()) if (message && kinds.includes(message)) end()
}

/** Settles once every alert and question has its answer. */
export const messagesRead = () =>
  Promise.all([...open.values()].map(({ message, closed }) => message && closed))

/** Settles once no popup and no message is open. `onTop` gets the layer of each as soon as nothing lies over it. */
export async function popupsClosed(onTop: (layer: Element) => unknown) {
  for (;;) {
    // An answer may lead to the next message.
    await pause(0)
    const top = popupOnTop()
    if (!top) return
    onTop(top)
    await open.get(top)!.closed
  }
}

/** Closes the second level, and every alert and question. */
export function secondPopupsClose() {
  closeMessages('telling', 'asking')
  close(1)
}

/** The same but for what the user is only told: it may have come since the page before was left. */
export function questionsClose() {
  closeMessages('asking')
  close(1)
}

/** Gives what closes all that is open by now: the messages, and the first two levels. */
export function popupsOfNow() {
  const all = [...open].filter(([region]) => region.id !== 'popupRegionThird')
  return () => {
    for (const [, { end }] of all.reverse()) end()
  }
}

/** The layer of the topmost popup. */
export const popupOnTop = () => layers().findLast(region => open.has(region))

/** Closes the topmost popup that the user may leave; true where one was open. */
export function leavePopup() {
  const top = popupOnTop()
  if (!top) return false
  const { view } = open.get(top)!
  if (!holds(view)) view.close()
  return true
}

/** Tells the user something, over whatever is open. Settles with the button that closed the message. */
export const alert = (options: AlertOptions, cause?: Cause) =>
  showMessage('alert', options, options.secondBtnTxt ? 'asking' : 'telling', cause) as Promise<
    ResultOf<Alert> | undefined
  >

/** An alert of two texts, which it translates. */
export const tell = (message: string, title: string = firstTexts.messageTitle.ohSnapTitle) =>
  alert({ title: t(title), message: t(message) })

/** The same for what keeps the user from going on. */
export const tellError = (message: string) => tell(message, firstTexts.messageTitle.errorTitle)

/** The end of a login asks nobody. */
const unsentOf = (places: Element[]) => (user ? unsentIn(places) : [])

/** Where the page is left for an earlier `step` of the history, or another way than its own, what waits there goes, too. */
function lostWith(places: Element[], step = Infinity) {
  const here = unsentOf(places).filter(entered => {
    // What is no form and has a loss of its own, such as a trip to be claimed, is more than what was entered.
    const isMore = entered.loss && !entered.place
    const isWaiting = entered.isKept && waiting.by(entered.place, step)
    return !isWaiting && (isMore || !waiting.beyond(hostOf(entered), places))
  })
  return user ? [...here, ...waiting.past(step)] : []
}

/** Whether something on show has been entered and not been sent, also what would wait within the app. */
export const hasUnsent = () => unsentOf([document.body]).length > 0

/** Whether something that was entered in these places would go with them. */
export const wouldLose = (places: Element[], step?: number) => lostWith(places, step).length > 0

let asked: Promise<unknown> | undefined

/** Asks whether these places may close for good, where something entered there has not been sent. `signal` takes the question back. */
export const mayLeave = (places: Element[], step?: number, signal?: AbortSignal) =>
  mayLose(places, all => lostWith(all, step), signal)

/** Closes the popup of this view, where all that was entered there waits for its next opening. */
export function makeWay(view: Element) {
  const region = [...open.keys()].find(place => place.contains(view))
  if (!region || holds(open.get(region)!.view)) return
  if (unsentOf([region]).length && !wouldLose([region])) open.get(region)!.end()
}

/** For "Cancel" and the like within a screen: asks before it throws away what was entered there, also what would wait. */
export const mayDiscard = (view: Element) => mayLose([view], unsentOf)

/** For a choice that empties fields below it. */
export const askToStartAnew = () => askToLose('This choice clears other fields that you have filled in.')

/** For what goes though its screen stays. */
export const askToLose = (loss = 'It has not been saved.', signal?: AbortSignal) =>
  confirm(
    {
      title: t('Discard what you have entered?'),
      message: t(loss),
      cancelText: t('Keep'),
      btnText: t('Discard'),
      isDanger: true,
    },
    { isRaised: true, signal },
  )

async function mayLose(places: Element[], find: (places: Element[]) => Entered[], signal?: AbortSignal) {
  while (asked) await asked
  const unsent = find(places)
  if (!unsent.length) return true
  // It may be on its way to the servers: the question would still stand there once it has arrived.
  const isBusy = (place: Element) => place.closest('[inert]:not([hidden], [data-leaves-fields])')
  if (isCovered() && places.some(isBusy)) return false
  const losses = new Set(unsent.flatMap(({ loss }) => (loss ? t(loss) : [])))
  const loss = [...losses].join(' ') || undefined
  const question = askToLose(loss, signal)
  asked = question
  const isMeant = !!(await question)
  asked = undefined
  if (isMeant) for (const entered of unsent) entered.letGo()
  return isMeant
}

/** Asks the user, over whatever is open. Settles with what was filled in, or with nothing where the user declined. */
export const confirm = (options: ConfirmOptions, cause?: Cause) =>
  showMessage('confirm', options, 'asking', cause) as Promise<Confirmed | undefined>
