import { layer, layers, showLayer } from './layers'
import { placeTaken } from './secondTap'

let running = 0

/** Stands while an operation goes on whose page was left under its cover: the address on which it began. */
let left: string | undefined

/** Whether what runs now was asked for on a page that has been left meanwhile. */
export const isPageLeft = () => left !== undefined

/** Whether the page is covered now. */
export const isCovered = () => running > 0

function uncover() {
  if (--running === 0) showLayer(layer('loaderRegion'), false)
}

/** Lays the cover over all but the messages on top: what the page waits for may be their answer. */
function placeCover(cover: HTMLElement) {
  const shown = layers().filter(region => region !== cover && !region.hidden)
  const [message] = shown.slice(shown.findLastIndex(({ id }) => id) + 1)
  if (message) message.before(cover)
  else layer('popupRegionThird').after(cover)
}

/** Covers the page until the function that it returns is called; several requests share one cover. */
export function loading() {
  const from = left ?? location.hash
  if (running++ === 0) {
    placeTaken()
    const cover = layer('loaderRegion')
    placeCover(cover)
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
