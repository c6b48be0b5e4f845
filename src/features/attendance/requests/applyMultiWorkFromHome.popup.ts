/*
 * The work-from-home form for several days; `AwayForm` does the work, steered by two fields.
 */
import { AwayForm } from './awayForm'

declare global {
  interface Popups {
    applyMultiWorkFromHome: ApplyMultiWorkFromHome
  }
}

export default class ApplyMultiWorkFromHome extends AwayForm {
  protected override readonly kind = 'WFH'
  protected override readonly isSeveral = true
}
