import { isFillingIn } from './focus'
import { layer, layers, showLayer } from './layers'
import { placeTaken } from './secondTap'

let running = 0

/** Stands while an operation goes on whose page was left under its cover: the address on which it began. */
let left: string | undefined

/** Whether what runs now was asked for on a page that has been left meanwhile. */
export const isPageLeft = () => left !== undefined

/** Whether the page is covered now. */
export const isCovered = () => running > 0

/** What was pressed while a field's work went on: it follows the answer, on which it may depend. */
let pressed: { button: HTMLElement; name: string | null } | undefined

/** Only a button or a link below the cover has to wait: what else is clicked, such as empty space, does nothing. */
function holdPress(event: Event) {
  const button = (event.target as HTMLElement).closest<HTMLElement>('a, button, summary')
  const cover = layer('loaderRegion')
  if (!button || !(cover.compareDocumentPosition(button) & Node.DOCUMENT_POSITION_PRECEDING)) return
  event.preventDefault()
  event.stopImmediatePropagation()
  pressed = { button, name: button.textContent }
  leaveFields(false)
  showLayer(cover, true)
}

/** A field's own work leaves the fields to the user: who types on loses no key. */
function leaveFields(isLeft: boolean) {
  layer('loaderRegion').toggleAttribute('data-leaves-fields', isLeft)
  if (isLeft) addEventListener('click', holdPress, true)
  else removeEventListener('click', holdPress, true)
}

function pressAgain() {
  if (running || !pressed) return
  const { button, name } = pressed
  pressed = undefined
  // What the answer has changed isn't what was pressed.
  if (button.isConnected && button.textContent === name) button.click()
}

let going: ReturnType<typeof setTimeout> | undefined

function uncover() {
  if (--running) return
  const cover = layer('loaderRegion')
  // It is seen for a moment longer, unless it leaves the fields free: a request that follows finds it as it was.
  cover.classList.toggle('is-going', !cover.hasAttribute('data-leaves-fields'))
  leaveFields(false)
  showLayer(cover, false)
  clearTimeout(going)
  going = setTimeout(() => cover.classList.remove('is-going'), 100)
  // What follows from the answer is drawn first, or asks for more.
  setTimeout(pressAgain)
}

/** Lays the cover over all but the messages on top: what the page waits for may be their answer. */
function placeCover(cover: HTMLElement) {
  const shown = layers().filter(region => region !== cover && !region.hidden)
  const [message] = shown.slice(shown.findLastIndex(({ id }) => id) + 1)
  const next = message ?? layer('popupRegionThird').nextElementSibling!
  // Taken out of the page, it would appear anew.
  if (next !== cover && next.previousElementSibling !== cover) next.before(cover)
}

/**
 * Covers the page until the function that it returns is called; several requests share one cover. Where the fields are
 * left free it isn't seen.
 */
export function loading(isFieldFree = isFillingIn()) {
  const from = left ?? location.hash
  if (running++ === 0) {
    placeTaken()
    const cover = layer('loaderRegion')
    placeCover(cover)
    leaveFields(isFieldFree)
    showLayer(cover, true)
  }
  let ended = false
  return () => {
    if (ended) return
    ended = true
    if (from === location.hash) return uncover()
    left = from
    // What follows at once from the answer runs before this, and no tap can come between.
    setTimeout(() => {
      left = undefined
      uncover()
    })
  }
}
