import { AwayForm } from './awayForm'

declare global {
  interface Popups {
    applyWorkFromHome: ApplyWorkFromHome
  }
}

export default class ApplyWorkFromHome extends AwayForm {
  protected override readonly kind = 'WFH'
  protected override readonly isSeveral = false
}
