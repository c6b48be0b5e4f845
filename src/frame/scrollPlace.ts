import { layer } from './layers'
import type { View } from './view'

/** How far down each step of the history was read when its page was left. */
const places = new Map<number, number>()

/** The step of the page on show. */
let step: number | undefined
let returning: AbortController | undefined

// A browser would look for the place before the page has come.
history.scrollRestoration = 'manual'

/**
 * Lets a page begin at its top, and one that "back" leads to at the place where it was left. Call it while the page
 * that is being left still stands.
 */
export function changePlace(page: View) {
  const before = step
  const next: number = history.state?.place
  step = next
  // Before the first page nothing is laid out yet, which asking for the place would do.
  if (before === undefined) return
  if (!returning) places.set(before, scrollY)
  returning?.abort()
  if (scrollY) scrollTo(0, 0)
  const place = places.get(next)
  if (place && next !== before) returnTo(place, page)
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
