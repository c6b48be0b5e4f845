import { sessionVars } from '#base/vars'
import { layer } from './layers'
import { isCovered } from './loader'
import { homeAddress } from './pages'
import { leavePopup, popupOnTop, wouldLose } from './popups'

declare global {
  interface SessionVars {
    isQrCodeScannerLaunched: boolean
  }
}

/** Those who handle a press on "back" themselves, by giving true, with the view where it may stand in a popup. */
const backHandlers = new Map<() => boolean, Node | undefined>()

export function onBack(handler: () => boolean, signal: AbortSignal, view?: Node) {
  backHandlers.set(handler, view)
  signal.addEventListener('abort', () => backHandlers.delete(handler), { once: true })
}

/** A page that gave way to the one before it has left two steps with the same address: both are passed at once. */
function passTwin() {
  const { hash } = location
  addEventListener('popstate', () => location.hash === hash && stepBack(), { once: true })
}

function stepBack() {
  passTwin()
  history.back()
}

/** Whether "back" ends here: what is on top goes back within itself or asks first, or a popup closes. */
export function isHeldBack() {
  const popup = popupOnTop()
  // What is on its way is for the popup: its opener waits for the result. A page's form must be there after a refusal.
  const page = layer('bodyHeightRegion')
  if (isCovered() && (popup ? popup.inert : page.inert && wouldLose([page]))) return true
  const isOnTop = (view: Node | null = null) => !popup || popup.contains(view)
  return [...backHandlers].reverse().some(([handler, view]) => isOnTop(view) && handler()) || leavePopup()
}

/** A browser's own Back is held up in the same way. */
export function holdBrowserBack(event: NavigateEvent) {
  const { userInitiated, cancelable, destination } = event
  const isBack = destination.index >= 0 && destination.index === window.navigation.currentEntry!.index - 1
  if (!userInitiated || !isBack) return
  if (cancelable && (popupOnTop() || backHandlers.size || isCovered())) {
    event.preventDefault()
    // A page that goes back by itself, once it has asked, would pass two steps from within this one.
    setTimeout(() => isHeldBack() || stepBack())
  } else if (destination.url === location.href) passTwin()
}

/** The one way back: closes what is open over the page, else goes to the page before. True where there is none. */
export function backButtonHandler() {
  if (sessionVars.isQrCodeScannerLaunched) return false
  if (isHeldBack()) return false
  if (location.hash.slice(1) === homeAddress() || sessionVars.currentPage === 'userLogin') return true
  if (sessionVars.heldAddress) return true
  stepBack()
}
