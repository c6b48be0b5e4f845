/*
 * Gives one of the roster patterns handed over in the options, with `patternPlan` supplying the
 * codes, the blocks and the request.
 */
import { t } from '#frame/view'
import { ActionPopup } from './actionPopup'
import type { Pattern } from './actions.server'
import { patternPlan } from './plans'

declare global {
  interface Popups {
    applyPattern: ApplyPattern
  }
}

export default class ApplyPattern extends ActionPopup<{ patterns: Pattern[] }> {
  protected get plan() {
    return patternPlan(this.options.patterns)
  }

  override render() {
    return this.sheet(t('Apply Pattern'))
  }
}
