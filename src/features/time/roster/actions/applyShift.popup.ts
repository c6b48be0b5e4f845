import { ActionPopup } from './actionPopup'
import type { RosterPlan } from './plans'

export interface PlanToGive {
  title: string
  /** What was entered for one kind of plan stays apart from the others. */
  planCode: 'shift' | 'pattern' | 'weeklyOff'
  plan: () => RosterPlan
}

/** Gives a shift, a pattern or a weekly off. */
export default class ApplyShift extends ActionPopup<PlanToGive> {
  protected get plan() {
    return this.options.plan()
  }

  override render() {
    return this.sheet(this.options.title)
  }
}
