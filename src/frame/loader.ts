import { layer, showLayer } from './layers'

let running = 0

/** Covers the page until the function that it returns is called; several requests share one cover. */
export function loading() {
  if (running++ === 0) showLayer(layer('loaderRegion'), true)
  let ended = false
  return () => {
    if (ended) return
    ended = true
    if (--running === 0) showLayer(layer('loaderRegion'), false)
  }
}
