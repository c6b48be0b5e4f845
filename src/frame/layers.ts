import { focusAgain, focusTitle, isLetGo, isOpen, placeOfControl } from './focus'

/** The layers that always stand, lowest first. A message gets a layer of its own between them. */
type Layer = 'bodyHeightRegion' | 'popupRegion' | 'popupRegionSecond' | 'popupRegionThird' | 'loaderRegion'

const focused = new WeakMap<Element, ReturnType<typeof placeOfControl>>()

export const layer = (id: Layer) => document.getElementById(id)!

/** Every layer, lowest first; a server's text may use their class, too. */
export const layers = () =>
  ([...(layer('bodyHeightRegion')?.parentElement?.children ?? [])] as HTMLElement[]).filter(child =>
    child.matches('.app, .layer'),
  )

/** A new page has the focus on its title, below a message once that is read. */
export function focusPage() {
  const title = focusTitle()
  const page = layer('bodyHeightRegion')
  if (title && page.inert) focused.set(page, placeOfControl(title))
}

/** Only the topmost shown layer can be used; the focus goes there, and back to where it was. */
export function showLayer(changed: HTMLElement, shown: boolean) {
  const all = layers()
  const active = document.activeElement as HTMLElement | null
  const from = all.find(region => region.contains(active))
  if (from && active) focused.set(from, placeOfControl(active))
  // Who has left a field doesn't want its keyboard back.
  else if (isLetGo()) focused.delete(all.find(region => !region.inert)!)
  changed.hidden = !shown
  // What opens takes the place of a cover that is about to go.
  if (shown) layer('loaderRegion').classList.remove('is-going')
  const top = all.findLast(region => !region.hidden && !region.hasAttribute('data-leaves-fields'))!
  for (const region of all) region.inert = region !== top
  // With each frame the browser would look through all that stands on top for where a caret left below may stand.
  const selection = getSelection()!
  if (selection.isCollapsed && !top.contains(selection.anchorNode)) selection.removeAllRanges()
  if (top.contains(active)) return
  const last = focused.get(top)
  if (last && isOpen(last)) return focusAgain(last)
  const popup = top.querySelector<HTMLElement>('[role*=dialog]')
  if (popup) popup.focus({ preventScroll: true })
  else if (last) focusTitle()
}
