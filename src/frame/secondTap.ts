let changes = 0

/** To be told where something else takes the place of what the user taps, on the same page. */
export function placeTaken() {
  changes++
}

const nameOf = (control: Element | null) => `${control?.ariaLabel} ${control?.textContent}`

/** The last tap: the page, popup or bar that it met, and the control by its name; and what had changed by then. */
let tapped = {
  at: -Infinity,
  x: 0,
  y: 0,
  place: null as Element | null,
  control: null as Element | null,
  name: '',
  changes,
}

/** Whether what was tapped has moved away, as a row does when the one above it closes. */
function hasMoved({ control, x, y }: typeof tapped) {
  if (!control?.isConnected) return false
  const { left, right, top, bottom } = control.getBoundingClientRect()
  return x < left || x > right || y < top || y > bottom
}

const placeOf = (target: Element) => target.closest('.layer, .layer > *, #bodyRegion > *, .app > *')

/** A finger or a mouse: a press itself doesn't tell, only the event before it does. */
let pointer = ''

/**
 * A double tap does what its first tap does. The second one answers no question that this has raised, hits nothing
 * behind a popup that it has closed, nor the "Save" that has taken the place of an "Add", nor what has moved under the
 * finger, and sends nothing again where the servers were quick. Each press is heard, too, which would give a field the focus.
 */
export function dropSecondTap(event: MouseEvent & { pointerType?: string }) {
  const { timeStamp: at, clientX: x, clientY: y, isTrusted, detail } = event
  pointer = event.pointerType || pointer
  if (!isTrusted || !detail) return
  const target = event.target as Element
  const place = placeOf(target)
  const control = target.closest('button, a, label') ?? target
  const isOther = control !== tapped.control && hasMoved(tapped)
  // Nobody aims that soon at what has just come there, however often they tap.
  const soon = isOther ? 800 : 350
  // A mouse counts its clicks itself; some browsers do so for fingers, too, but not on every phone.
  const isSecond =
    (isOther && detail > 1) ||
    (pointer === 'mouse'
      ? detail === 2
      : at - tapped.at < soon && Math.hypot(x - tapped.x, y - tapped.y) < 30)
  const isGone = !tapped.control?.isConnected || nameOf(tapped.control) !== tapped.name
  if (isSecond && (place !== tapped.place || changes !== tapped.changes || isGone || isOther)) {
    event.preventDefault()
    event.stopPropagation()
  } else if (event.type === 'click') tapped = { at, x, y, place, control, name: nameOf(control), changes }
}

let pressed = { at: -Infinity, place: null as Element | null }

/** The same for Enter and the space bar: a key that is held, or pressed twice, doesn't answer the message that it has raised. */
export function dropSecondPress(event: KeyboardEvent) {
  const { key, timeStamp: at, repeat, isTrusted } = event
  if (!isTrusted || (key !== 'Enter' && key !== ' ')) return
  const place = placeOf(event.target as Element)
  if ((repeat || at - pressed.at < 350) && place !== pressed.place && place?.matches('.layer > *')) {
    event.preventDefault()
    event.stopPropagation()
  } else pressed = { at, place }
}
