/**
 * Lets the element follow a downward finger at half its speed, and refreshes on release if it had
 * moved the full 72 pixels, which takes a pull of 144. The offset is kept in the element's own
 * style.
 */
const distance = 72

/** Runs `refresh` when the user pulls the page down from its top, until `signal` ends. */
export function pullToRefreshSetup(element: HTMLElement, refresh: () => unknown, signal: AbortSignal) {
  let start: number | undefined
  const pulled = (event: TouchEvent) => Math.max(0, event.touches[0]!.clientY - start!)
  const release = () => {
    start = undefined
    element.style.translate = ''
  }
  element.addEventListener(
    'touchstart',
    event => {
      // A touch that begins further down the page leaves start undefined, so its moves are
      // ignored.
      start = window.scrollY === 0 ? event.touches[0]!.clientY : undefined
    },
    { signal, passive: true },
  )
  element.addEventListener(
    'touchmove',
    event => {
      if (start !== undefined) element.style.translate = `0 ${Math.min(pulled(event) / 2, distance)}px`
    },
    { signal, passive: true },
  )
  element.addEventListener(
    'touchend',
    () => {
      // Read before release() clears the style; an element that never moved counts as 0.
      const isFar = Number.parseFloat(element.style.translate.split(' ')[1] ?? '0') >= distance
      release()
      if (isFar) refresh()
    },
    { signal },
  )
  element.addEventListener('touchcancel', release, { signal })
}
