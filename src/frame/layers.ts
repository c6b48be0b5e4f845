/** The layers of the page, lowest first. Only the topmost shown one can be used. */
const ids = [
  'bodyHeightRegion',
  'popupRegion',
  'popupRegionSecond',
  'popupRegionThird',
  'loaderRegion',
] as const

export type Layer = (typeof ids)[number]

const focused = new Map<Element, HTMLElement>()

export const layer = (id: Layer) => document.getElementById(id)!

export function showLayer(id: Layer, shown: boolean) {
  const layers = ids.map(layer)
  const active = document.activeElement as HTMLElement | null
  const from = layers.find(region => region.contains(active))
  if (from && active) focused.set(from, active)
  layer(id).hidden = !shown
  const top = layers.findLast(region => !region.hidden)!
  for (const region of layers) region.inert = region !== top
  if (top.contains(active)) return
  const last = focused.get(top)
  const next = last && top.contains(last) ? last : top.querySelector<HTMLElement>('[role*=dialog]')
  next?.focus({ preventScroll: true })
}
