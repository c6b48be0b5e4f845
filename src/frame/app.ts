import './frame.scss'
import { html, render } from 'lit'
import { settings } from '#base/settings'
import { t } from '#base/translate'
import { holdBrowserBack, isHeldBack } from './back'
import { followFocus } from './focus'
import { grow } from './growing'
import { hasUnsent, popupOnTop } from './popups'
import { dropSecondPress, dropSecondTap } from './secondTap'

/** What is covered keeps the focus until the next frame: a quick second Enter would do the same again. */
function dropIfCovered(event: Event) {
  if (!(event.target as Element).closest('[inert]')) return
  event.preventDefault()
  event.stopPropagation()
}

/** When the user last tapped an address or a number: a browser takes these for links that lead away. */
let calledAt = -Infinity

function noteCall({ target, timeStamp }: Event) {
  if ((target as Element).closest?.('[href^="mailto:"], [href^="tel:"]')) calledAt = timeStamp
}

/** Who would close or reload a browser's window with something unsent is asked by the browser itself. */
function holdWindow(event: Event) {
  const isLeft = event.timeStamp - calledAt > 1000
  if (isLeft && !settings.isDeviceReady && hasUnsent()) event.preventDefault()
}

/** The phone's or the browser's setting for the text enlarges it, and the page learns of that only by its look. */
const textSize = new ResizeObserver(([sample]) =>
  document.documentElement.classList.toggle('enlarged-text', sample!.contentRect.height > 110),
)

/** Lays out the regions; every page and popup is shown in one of them. */
export function drawFrame(root: HTMLElement) {
  render(
    html`
      <div id="bodyHeightRegion" class="app">
        <hr-header-bar id="headerRegion"></hr-header-bar>
        <hr-waiting-entries></hr-waiting-entries>
        <div id="bodyRegion"></div>
        <hr-footer id="footerRegion"></hr-footer>
        <hr-bottom-bar id="menuV2Region"></hr-bottom-bar>
      </div>
      <div id="popupRegion" class="layer" hidden></div>
      <div id="popupRegionSecond" class="layer" hidden></div>
      <div id="popupRegionThird" class="layer" hidden></div>
      <div id="loaderRegion" class="layer" hidden>
        <div class="card" role="status"><span class="spinner-border"></span><span class="visually-hidden">${t('Loading')}</span></div>
      </div>
      <div id="toastRegion" aria-live="polite"></div>
      <div class="text-sample" aria-hidden="true">A</div>`,
    root,
  )
  followFocus()
  textSize.observe(root.querySelector('.text-sample')!)
  for (const type of ['submit', 'click']) root.addEventListener(type, dropIfCovered, { capture: true })
  for (const type of ['pointerdown', 'mousedown', 'click'] as const)
    root.addEventListener(type, dropSecondTap, { capture: true })
  root.addEventListener('keydown', dropSecondPress, { capture: true })
  // An iPhone shows what is pressed as pressed only where somebody listens.
  root.addEventListener('touchstart', () => {}, { passive: true })
  root.addEventListener('input', ({ target }) => target instanceof HTMLTextAreaElement && grow(target))
  // The whole window: what had the focus may be gone, as a button is that has led on.
  addEventListener('keydown', event => {
    if (event.key === 'Escape' && popupOnTop() && isHeldBack()) event.preventDefault()
  })
  addEventListener('click', noteCall, { capture: true })
  window.onbeforeunload = holdWindow
  // Not every web view has it.
  window.navigation?.addEventListener('navigate', holdBrowserBack)
}
