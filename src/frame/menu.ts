import { render } from 'lit'
import { layer, showLayer } from './layers'
import { popupsClose, secondPopupsClose } from './popups'
import { view } from './slot'

/** Opens the full menu over the page; whatever popup was open closes. */
export function openMenu() {
  secondPopupsClose()
  popupsClose()
  render(view('sideMenu'), layer('menuRegion'))
  showLayer('menuRegion', true)
}

export const isMenuOpen = () => !layer('menuRegion').hidden

export const hideMenu = () => {
  if (isMenuOpen()) showLayer('menuRegion', false)
}
