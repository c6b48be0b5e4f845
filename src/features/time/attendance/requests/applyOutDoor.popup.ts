/*
 * Sets the shared away form to "OD" and keeps its other inherited settings.
 */
import { AwayForm } from './awayForm'

export default class ApplyOutDoor extends AwayForm {
  protected override readonly kind = 'OD'
}
