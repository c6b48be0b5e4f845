import { backButtonHandler } from '#frame/back'

/** In px: where the finger starts, and how far it has to go. */
const edge = 24
const far = 80

/** Whether a finger moves the place itself: what is scrolled, a slider, a map, the frame around a part of a picture. */
const isMoved = (place: EventTarget) =>
  place instanceof Element &&
  (place.scrollLeft > 0 || place.matches('[type=range]') || getComputedStyle(place).touchAction === 'none')

/** iPhones have no back key: a finger that comes in from the left edge does what the header's arrow does. */
export function goBackFromEdge() {
  let start: Touch | undefined
  const begin = (event: TouchEvent) => {
    const [touch, second] = event.touches
    // What is zoomed or moved sideways comes back first.
    const isFree = visualViewport?.scale === 1 && !event.composedPath().some(isMoved)
    start = touch && !second && touch.clientX < edge && isFree ? touch : undefined
  }
  const end = ({ changedTouches: [touch] }: TouchEvent) => {
    const across = start && touch ? touch.clientX - start.clientX : 0
    const down = start && touch ? Math.abs(touch.clientY - start.clientY) : 0
    start = undefined
    if (across > far && across > 2 * down) backButtonHandler()
  }
  addEventListener('touchstart', begin, { passive: true })
  addEventListener('touchend', end, { passive: true })
  addEventListener('touchcancel', () => {
    start = undefined
  })
}
