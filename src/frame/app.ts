import './frame.scss'
import './largeText.css'
import { html, render } from 'lit'
import { t } from '#base/translate'
import { timesCovered } from './loader'
import { isHeldBack } from './pages'
import { popupOnTop } from './popups'

/** A covered field keeps the focus until the next frame: a quick second Enter would send its form again. */
function dropIfCovered(event: Event) {
  if (!(event.target as Element).closest('[inert]')) return
  event.preventDefault()
  event.stopPropagation()
}

/**
 * The last tap: the page, popup or bar that it met, and the control by its name; and how often something had covered the
 * page by then.
 */
let tapped = {
  at: -Infinity,
  x: 0,
  y: 0,
  place: null as Element | null,
  control: null as Element | null,
  name: '',
  covers: 0,
}

const nameOf = (control: Element | null) => `${control?.ariaLabel} ${control?.textContent}`

/**
 * A double tap does what its first tap does. The second one answers no question that this has raised, hits nothing
 * behind a popup that it has closed, nor the "Save" that has taken the place of an "Add", and sends nothing again where
 * the servers were quick.
 */
function dropSecondTap(event: PointerEvent) {
  const { timeStamp: at, clientX: x, clientY: y, isTrusted, detail, pointerType } = event
  if (!isTrusted || !detail) return
  const target = event.target as Element
  const place = target.closest('.layer, .layer > *, #bodyRegion > *, .app > *')
  const control = target.closest('button, a, label') ?? target
  const covers = timesCovered()
  // A mouse counts its clicks itself; some browsers do so for fingers, too, but not on every phone.
  const isSecond =
    pointerType === 'mouse' ? detail > 1 : at - tapped.at < 350 && Math.hypot(x - tapped.x, y - tapped.y) < 30
  const isGone = !tapped.control?.isConnected || nameOf(tapped.control) !== tapped.name
  if (!isSecond || (place === tapped.place && covers === tapped.covers && !isGone)) {
    tapped = { at, x, y, place, control, name: nameOf(control), covers }
    return
  }
  tapped.at = at
  event.preventDefault()
  event.stopPropagation()
}

/** The phone's setting for the text enlarges every text of the page, which learns of it only by its look. */
const textSize = new ResizeObserver(([sample]) =>
  document.documentElement.classList.toggle('enlarged-text', sample!.contentRect.height > 110),
)

/** Lays out the regions; every page and popup is shown in one of them. */
export function drawFrame(root: HTMLElement) {
  render(
    html`
      <div id="bodyHeightRegion" class="app">
        <hr-header-bar id="headerRegion"></hr-header-bar>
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
  textSize.observe(root.querySelector('.text-sample')!)
  root.addEventListener('submit', dropIfCovered, { capture: true })
  root.addEventListener('click', dropSecondTap, { capture: true })
  // The whole window: what had the focus may be gone, as a button is that has led on.
  addEventListener('keydown', event => {
    if (event.key === 'Escape' && popupOnTop() && isHeldBack()) event.preventDefault()
  })
}
