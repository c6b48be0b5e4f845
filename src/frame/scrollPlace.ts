import { layer } from './layers'
import type { View } from './view'

/** How far down each step of the history was read when its page was left. */
const places = new Map<number, number>()

/** The step of the page on show. */
let step = 0
/** That page has been drawn. Asking one that wasn't for its place would lay it out for nothing. */
let isDrawn = false
let returning: AbortController | undefined

// A browser would look for the place before the page has come.
history.scrollRestoration = 'manual'

/**
 * Lets a page begin at its top, and one that "back" leads to at the place where it was left. Call it while the page
 * that is being left still stands.
 */
export function changePlace(page: View) {
  const before = step
  step = history.state?.place
  if (isDrawn && !returning) places.set(before, scrollY)
  returning?.abort()
  if (isDrawn && scrollY) scrollTo(0, 0)
  isDrawn = false
  requestAnimationFrame(() => {
    isDrawn = true
  })
  const place = places.get(step)
  if (place && step !== before) returnTo(place, page)
}

/** Goes as far down as the page reaches by now, so that a list's next rows come, until the user does something. */
function returnTo(place: number, page: View) {
  const controller = new AbortController()
  returning = controller
  const { signal } = controller
  const end = () => controller.abort()
  const isThere = () => scrollY > place - 1 && !page.querySelector('[aria-busy=true]')
  const growth = new ResizeObserver(() => {
    scrollTo(0, place)
    if (isThere()) requestAnimationFrame(end)
  })
  document.documentElement.classList.add('is-returning')
  signal.addEventListener('abort', () => {
    returning = undefined
    growth.disconnect()
    document.documentElement.classList.remove('is-returning')
  })
  for (const act of ['pointerdown', 'wheel', 'keydown']) addEventListener(act, end, { signal, capture: true })
  growth.observe(layer('bodyHeightRegion'))
}
