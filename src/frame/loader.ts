import { layer, showLayer } from './layers'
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

/** Covers the page until the function that it returns is called; several requests share one cover. */
export function loading() {
  const from = left ?? location.hash
  if (running++ === 0) {
    placeTaken()
    showLayer(layer('loaderRegion'), true)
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
