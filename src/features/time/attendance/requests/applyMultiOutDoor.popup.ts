/*
 * Sets up the shared away form for an "OD" application over several dates.
 */
import { AwayForm } from './awayForm'

declare global {
  interface Popups {
    applyMultiOutDoor: ApplyMultiOutDoor
  }
}

export default class ApplyMultiOutDoor extends AwayForm {
  protected override readonly kind = 'OD'
  protected override readonly isSeveral = true
}
