import { showPopup } from '#frame/popups'

/** Who is moved, and from where. */
export interface Transferred {
  positionCode: string
  employeeCode: string
  /** The list that starts the transfer, where it isn't the tree of positions. */
  screenType?: string
}

/** Opens the form of a new transfer, in place of the popup on show; true where it was sent and accepted. */
export const transferEmployee = (transferred: Transferred) => showPopup('positionCodeTransfer', transferred)
