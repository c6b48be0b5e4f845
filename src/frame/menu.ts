import { secondPopupsClose, showPopup } from './popups'

/** Opens the full menu in place of whatever popup was open. */
export function openMenu() {
  secondPopupsClose()
  return showPopup('sideMenu')
}
