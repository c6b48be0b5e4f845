import { sessionVars } from '#base/vars'
import type { Filter } from './approvals.server'
import { Inbox } from './inbox'

declare global {
  interface Pages {
    approvals: Approvals
  }
  interface SessionVars {
    /** The module that the user looked at last, by its filter key. */
    quickFilterNotification: string
  }
}

/** The inbox, which comes back to the module that was left. */
export default class Approvals extends Inbox {
  protected readonly pageName = 'approvals'

  constructor() {
    super(sessionVars.quickFilterNotification)
  }

  protected override show(change: Partial<Filter>) {
    super.show(change)
    sessionVars.quickFilterNotification = this.filter.selectedModule
  }
}
