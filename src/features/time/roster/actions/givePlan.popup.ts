import { t } from '#frame/view'
import { ActionPopup } from './actionPopup'
import type { RosterPlan } from './plans'

interface Options {
  /** By its name, what was entered for one stays apart from the others. */
  planCode: 'Shift' | 'Pattern' | 'Weekly Off'
  plan: () => RosterPlan
}

/** Gives a shift or a pattern. */
export default class GivePlan extends ActionPopup<Options> {
  protected get plan() {
    return this.options.plan()
  }

  override render() {
    return this.sheet(t(`Apply ${this.options.planCode}`))
  }
}
