import { AwayForm } from './awayForm'

declare global {
  interface Popups {
    applyOutDoor: ApplyOutDoor
  }
}

export default class ApplyOutDoor extends AwayForm {
  protected override readonly kind = 'OD'
}
