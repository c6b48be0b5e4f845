import { sessionSignal } from '#base/scope'
import { layer } from './layers'
import type { View } from './view'

/** How a page was left. */
interface Place {
  top: number
  /** Of the parts of each long list, which aren't drawn at once. */
  heights: number[][]
  /** What the page's lists have kept there for themselves. */
  kept: Map<string, unknown>
}

/** By the steps of the history. */
const places = new Map<number, Place>()

/** A browser's history has no more steps. */
const mostPlaces = 50

/** Rows take room: a way back is seldom longer. */
const mostKept = 10

/** The step of the page on show. */
let step = 0
let kept: Place['kept'] = new Map()
/** What its user has seen ends with their login. */
let login: AbortSignal | undefined
/**
 * That page has been drawn, as the login page before this code came. Asking one that wasn't for its place would lay it out
 * for nothing.
 */
let isDrawn = true
let returning: AbortController | undefined

// A browser would look for the place before the page has come.
history.scrollRestoration = 'manual'

/** What a part of the page on show has left here for the user's way back, and may leave. A popup has no such place. */
export const keptHere = (part: Element) => (layer('bodyHeightRegion').contains(part) ? kept : undefined)

/** The user is being led back to where they left the page. */
export const isReturning = () => !!returning

/** The page that was left last will begin at its top: what the user has just added stands there. */
export const forgetLastPlace = () => places.delete([...places.keys()].at(-1)!)

const partsOfLists = () =>
  [...layer('bodyHeightRegion').querySelectorAll('.long-list')].map(
    list => [...list.children] as HTMLElement[],
  )

function keepPlace() {
  places.delete(step)
  const top = scrollY
  const heights = top ? partsOfLists().map(parts => parts.map(part => part.offsetHeight)) : []
  places.set(step, { top, heights, kept })
  if (places.size > mostPlaces) places.delete(places.keys().next().value!)
  for (const place of [...places.values()].slice(0, -mostKept)) place.kept.clear()
}

/**
 * Lets a page begin at its top, and one that "back" leads to at the place where it was left. Call it while the page
 * that is being left still stands.
 */
export function changePlace(page: View) {
  const before = step
  if (login?.aborted) places.clear()
  else if (isDrawn && !returning) keepPlace()
  login = sessionSignal()
  step = history.state?.place
  returning?.abort()
  if (isDrawn && scrollY) scrollTo(0, 0)
  isDrawn = false
  requestAnimationFrame(() => {
    isDrawn = true
  })
  const place = step === before ? undefined : places.get(step)
  kept = place?.kept ?? new Map()
  if (place?.top) returnTo(place, page)
}

/** Goes as far down as the page reaches by now, so that a list's next rows come, until the user does something. */
function returnTo({ top, heights }: Place, page: View) {
  const controller = new AbortController()
  returning = controller
  const { signal } = controller
  const end = () => controller.abort()
  const isThere = () => scrollY > top - 1 && !page.querySelector('[aria-busy=true]')
  const growth = new ResizeObserver(() => {
    for (const [list, parts] of partsOfLists().entries())
      for (const [index, part] of parts.entries())
        if (heights[list]?.[index]) part.style.setProperty('--height', `${heights[list][index]}px`)
    scrollTo(0, top)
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
