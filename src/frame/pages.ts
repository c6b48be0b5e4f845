import { html, nothing, type TemplateResult } from 'lit'
import { isKioskLocked } from '#base/kioskLock'
import { lookAgain } from '#base/lookAgain'
import { after } from '#base/scope'
import { settings } from '#base/settings'
import { t } from '#base/translate'
import { user } from '#base/user'
import { sessionVars } from '#base/vars'
import { brokenState, wayOut } from './broken'
import { isFillingIn, lastUsed } from './focus'
import { header } from './header'
import { focusPage, layer, layers } from './layers'
import { loading } from './loader'
import { openerUsed } from './opener'
import { openRoutes, type Route } from './openRoutes'
import { insistOnCode, mayLeave, popupsOfNow, questionsClose, wouldLose } from './popups'
import type { routes } from './routes'
import { loadedScreen, loadScreen, prefetchFeature } from './screens'
import { claimStep, freeStep, goOnAfterLogin, numberStep } from './steps'
import { type Given, makeView, type OptionsOf, type View } from './view'

/** `chat/:code/:name` is also `chat/${string}/${string}`. */
type Filled<Pattern extends string> = Pattern extends `${infer Part}/${infer Rest}`
  ? `${Filled<Part>}/${Filled<Rest>}`
  : Pattern extends `:${string}`
    ? string
    : Pattern

/** The address of a page, as the route table has it. */
export type Address = Filled<keyof typeof routes>

/** What a page does for the header's controls: it has the operations of those that its header shows. */
export interface HeaderControls {
  /** In place of the table's title, where it depends on what led to the page. Read once, before the page is drawn. */
  readonly headerTitle: string | undefined
  /** Takes the text of the search box. */
  search(text: string): void
  cancelSearch(): void
  /** Its presence shows the filter button. */
  openFilter(): void
  /** Its presence shows the button that leads to a badge to give. */
  giveBadge(): void
  /** The add button. */
  addNewFromHeader(): void
  /** The switch between list and grid; the header changes its icon itself. */
  changeView(): void
  /** The bar that stands while `header.value.selectedCount` is set. */
  selectAllItems(): void
  unSelectAll(): void
  /** What the footer offers, on a page whose row says `footerShown`. Asked anew whenever the page is drawn. */
  quickActions(): QuickAction[]
}

export interface QuickAction {
  label: string
  icon: TemplateResult
  run: () => unknown
}

let current: View | undefined

/** The page on show. */
export const currentPage = () => current

/** Each navigation outdates the ones before it, whose code may still be on its way. */
let latest = 0

const pageRegion = () => layer('bodyHeightRegion').querySelector<HTMLElement>('#bodyRegion')!

/** Shows a page without a change of address. The suite's other parts share this name: it stays, also uncalled. */
export function loadPage<N extends keyof Pages>(name: N, ...[options]: Given<OptionsOf<Pages[N]>>) {
  return openPage(name, options)
}

/** False where the page's code could not be had, or another page was wanted meanwhile. */
async function openPage(name: keyof Pages, options: unknown = {}, onCome = () => {}) {
  const mine = ++latest
  const screen =
    (hasHeader(name) && loadedScreen('page', name)) || (await fetchPage(name, () => mine === latest))
  if (!screen || mine !== latest) return false
  onCome()
  questionsClose()
  sessionVars.lastVisitedPage = sessionVars.currentPage
  sessionVars.currentPage = name
  const page = makeView(screen, options, () => brokenPage(name, options))
  current = page
  // Before anything else changes: reading the place would lay it out at once.
  surroundings?.changePlace(page)
  document.body.id = `${name}_Body`
  surroundings?.updateHeader(name, (page as Partial<HeaderControls>).headerTitle)
  header.set({
    contactCard: !!settings.qrBasedContactShareEnable && (name === 'home' || name === 'socialWallLayout'),
  })
  pageRegion().replaceChildren(page)
  layer('loaderRegion').classList.remove('is-going')
  await page.updateComplete
  // With the next frame, or the page would be laid out twice. By then another may have taken its place.
  requestAnimationFrame(() => {
    if (page.isConnected && !page.contains(document.activeElement)) focusPage()
  })
  // The page's own requests and parts go first.
  if (user) after(1000, () => prefetchFeature(name), page.signal)
  return true
}

function brokenPage(name: keyof Pages, options: unknown) {
  header.set({ footer: false })
  const leave = () => {
    releasePage()
    navigate(user ? homeAddress() : 'user_login', { replace: true })
  }
  const hasWayBack = header.value.isShown || name === 'userLogin'
  return html`<main class="app-main">
    ${brokenState(
      wayOut(t('Retry'), () => openPage(name, options)),
      hasWayBack ? nothing : wayOut(t('Go back'), leave),
    )}
  </main>`
}

type Surroundings = Omit<typeof import('./firstPage'), 'default'>

let surroundings: Surroundings | undefined

let fetchFirstPage: () => Promise<Surroundings>
let endLogin: () => unknown

/** The header, the bottom bar and the tables of all pages come with the first page that needs them. */
export async function fetchSurroundings() {
  surroundings = await fetchFirstPage()
  return surroundings
}

const hasHeader = (page: string) => page === 'userLogin' || !!surroundings

const fetchPage = (name: string, isWanted: () => boolean) =>
  insistOnCode(async () => {
    const [screen] = await Promise.all([loadScreen('page', name), hasHeader(name) || fetchSurroundings()])
    return screen
  }, isWanted)

interface Found {
  route: Route
  options: Record<string, string>
}

function decode(text: string) {
  try {
    return decodeURIComponent(text)
  } catch {
    return text
  }
}

function findRoute(address: string): Found | undefined {
  const known: Record<string, Route> = surroundings?.routes ?? openRoutes
  if (Object.hasOwn(known, address)) return { route: known[address]!, options: {} }
  const given = address.split('/')
  for (const [pattern, route] of Object.entries(known)) {
    const parts = pattern.split('/')
    if (parts.length !== given.length) continue
    if (!parts.every((part, index) => part.startsWith(':') || part === given[index])) continue
    const options = parts.flatMap((part, index) =>
      part.startsWith(':') ? [[part.slice(1), decode(given[index]!)]] : [],
    )
    return { route, options: Object.fromEntries(options) }
  }
}

/** Goes to a page; the one on show stays, and shows what is new. `replace` leaves no way back to the page before. */
export function navigate(address: Address, { replace = false } = {}) {
  if (address === shown && location.hash === `#${address}`) lookAgain.tell(true)
  numberStep()
  if (address !== shown) leftState = history.state
  if (replace) {
    freeStep()
    location.replace(`#${address}`)
  } else location.hash = address
  numberStep()
}

let opening: Promise<unknown> | undefined

/** Settles once the page that was chosen last stands there. */
export const pageOpened = async () => {
  await opening
}

/** Settles once the page that `navigate` has just chosen stands there and has closed what was open: a message from then on stays. */
export async function afterNavigation() {
  await new Promise(resolve => addEventListener('hashchange', resolve, { once: true }))
  await opening
}

/** What stood at each step of the history, since the app has started. */
const shownAt: string[] = []

/** From which row of the page before. */
const rowsAt: string[] = []

/** Leaves the page for its list: back where the user came from there, else in the page's place. */
export function returnTo(address: Address) {
  const pageOf = (one = '') => findRoute(one)?.route.page
  if (pageOf(shownAt[shownStep - 1]) === pageOf(address)) history.back()
  else navigate(address, { replace: true })
}

/** The page that opens after login. */
export const homeAddress = () => (settings.afterLoginNavigationPage ?? 'home') as Address

/** Goes to a page that neither "back" nor any address leads away from, until `releasePage` or the login's end. */
export function holdAt(address: Address) {
  sessionVars.heldAddress = address
  navigate(address, { replace: true })
}

export function releasePage() {
  sessionVars.heldAddress = undefined
}

/** Shows the page of the address once more, anew. */
export const reloadPage = () => showAddress(true)

/** The address whose page is shown or on its way: several changes in a row end in one page. */
let shown: string | undefined

/** Where the page on show stands in the history, and what `navigate` found there. */
let shownStep = 0
let leftState: unknown

/** The question whether to leave the page, while it stands. */
let question: AbortController | undefined

/** Goes back to the step of the page on show. */
function stay() {
  const steps = shownStep - numberStep()
  if (steps) history.go(steps)
  else if (location.hash !== `#${shown}`) history.replaceState(leftState, '', `#${shown}`)
}

/** Whether the page itself leads on, by what was pressed there or in its popup: "back" leads to it again. */
const leadsOn = (step: number) =>
  step >= shownStep &&
  !isFillingIn() &&
  !!lastUsed()?.closest('#bodyRegion, [role*="dialog"]:not(.offcanvas)')

/** The last step of the history whose entries still wait for the way back, once the user is at this one. */
function lastWaiting(step: number) {
  if (leadsOn(step)) return Infinity
  return step > shownStep ? -1 : Math.min(step, shownStep - 1)
}

/** Lets the user stay where leaving the page would lose what they have entered. */
async function askToLeave(places: Element[], step: number) {
  question = new AbortController()
  const isMeant = await mayLeave(places, step, question.signal)
  question = undefined
  return isMeant
}

/** Every change of the address comes through here, whoever has made it. */
async function showAddress(isAnew = false, opener = openerUsed()): Promise<unknown> {
  const { hash } = location
  const isWanted = () => location.hash === hash
  const isKnown = !user || surroundings || (await insistOnCode(fetchSurroundings, isWanted))
  if (!isWanted()) return
  if (!isKnown) return stayAt(shown)
  const address = hash.slice(1) || 'user_login'
  const step = numberStep()
  // A login that ends before its first page has come leaves the login page on show, filled in as it was.
  const isLeftOver = !sessionVars.currentPage
  if (address === shown && !isAnew && !isLeftOver) {
    shownStep = step
    return question?.abort()
  }
  const found = findRoute(address)
  if (!user && !found?.route.open) {
    const { owner } = history.state
    navigate('user_login', { replace: true })
    // Whose home it will be isn't known yet.
    if (!['home', 'pensionerDashboard'].includes(address)) goOnAfterLogin(address, owner)
    return afterNavigation()
  }
  const held = isKioskLocked() ? 'biometricDashboard' : sessionVars.heldAddress
  if (user && held && address !== held) return navigate(held, { replace: true })
  if (user && address === 'user_login') return navigate(homeAddress())
  if (user && !claimStep() && address !== (held ?? homeAddress()))
    return navigate(homeAddress(), { replace: true })
  // Who has just signed in must get somewhere.
  if (!found) return shown === 'user_login' && navigate(homeAddress(), { replace: true })
  // The third level outlives the page.
  const places = layers().filter(place => place !== layer('popupRegionThird'))
  const waiting = isAnew ? Infinity : lastWaiting(step)
  if (wouldLose(places, waiting)) {
    if (question) return
    return (await askToLeave(places, waiting)) ? showAddress(isAnew, opener) : stay()
  }
  const before = shown
  const close = popupsOfNow()
  // What was replaced was another page.
  if (step >= shownStep && !isAnew) rowsAt[step] = step > shownStep ? opener.row : ''
  const comes = () => {
    pageRegion().dataset.under = rowsAt[step] ?? ''
    close()
  }
  shown = address
  shownStep = step
  shownAt[step] = address
  // Who has signed in waits under one cover until their first page is there.
  const uncover = user && before === 'user_login' ? loading(!!sessionVars.loginFromKMS) : () => {}
  // Not before the page has its code: who waits for a popup on the page before would still find that one on show.
  const isOpen = openPage(found.route.page, found.options, () => {
    uncover()
    comes()
  }).finally(uncover)
  const mine = latest
  if ((await isOpen) || mine !== latest) return
  stayAt(before)
}

/** The page before is still on show: the same link must lead on from it again. Nobody stays signed in on the login page. */
function stayAt(address: string | undefined) {
  if (address === undefined) return
  shown = address
  shownAt[numberStep()] = address
  if (user && address === 'user_login') endLogin()
  else history.replaceState(history.state, '', `#${address}`)
}

/** Whether the address's page is the one on show. */
export const isSettled = () =>
  shown === (location.hash.slice(1) || 'user_login') &&
  sessionVars.currentPage === findRoute(shown)?.route.page

/**
 * Shows the address's page now and after every change of it. `firstPage` fetches what a login leads to;
 * `logout` ends a login whose first page can't be had.
 */
export function startPages(firstPage: typeof fetchFirstPage, logout: () => unknown) {
  fetchFirstPage = firstPage
  endLogin = logout
  addEventListener('popstate', numberStep)
  addEventListener('hashchange', () => {
    opening = showAddress()
  })
  return showAddress()
}

declare global {
  interface SessionVars {
    heldAddress: Address
  }
}
