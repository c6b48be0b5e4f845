/*
 * Gives one of the weekly-off patterns handed over in the options; `weeklyOffPlan` shows its days
 * off as one block and sends the code alone.
 */
import { t } from '#frame/view'
import { ActionPopup } from './actionPopup'
import type { WeeklyOffPattern } from './actions.server'
import { weeklyOffPlan } from './plans'

declare global {
  interface Popups {
    applyWoPattern: ApplyWeeklyOffPattern
  }
}

export default class ApplyWeeklyOffPattern extends ActionPopup<{ patterns: WeeklyOffPattern[] }> {
  protected get plan() {
    return weeklyOffPlan(this.options.patterns)
  }

  override render() {
    return this.sheet(t('Apply Weekly Off'))
  }
}
