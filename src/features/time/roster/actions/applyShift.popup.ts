import { t } from '#frame/view'
import { ActionPopup } from './actionPopup'
import { shiftPlan } from './plans'

declare global {
  interface Popups {
    applyShift: ApplyShift
  }
}

export default class ApplyShift extends ActionPopup {
  protected get plan() {
    return shiftPlan()
  }

  override render() {
    return this.sheet(t('Apply Shift'))
  }
}
