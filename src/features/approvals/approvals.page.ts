import { sessionVars } from '#base/vars'
import { toastAlert } from '#frame/toast'
import { t } from '#frame/view'
import { isSameId } from '#server/read'
import type { InboxFilter } from './approvals.server'
import { Inbox } from './inbox'

declare global {
  interface SessionVars {
    /** The module that the user looked at last, by its filter key. */
    quickFilterNotification: string
  }
}

interface Options {
  /** The one that the user has tapped elsewhere. */
  request?: string
}

/** The inbox, which comes back to the module that was left, or begins with one request. */
export default class Approvals extends Inbox<Options> {
  protected readonly pageName = 'approvals'
  private wanted?: string

  constructor() {
    super(sessionVars.quickFilterNotification)
  }

  override connectedCallback() {
    this.wanted = this.options.request
    if (this.wanted) this.filter = { ...this.filter, selectedModule: 'allnote' }
    super.connectedCallback()
  }

  protected override updated() {
    const { wanted, list } = this
    if (!wanted || list.isLoading || list.error) return
    const request =
      list.rows.find(({ id }) => isSameId(id, wanted)) ??
      list.rows.find(({ requestId }) => isSameId(requestId, wanted))
    if (!request && list.hasMore) return list.next()
    this.wanted = undefined
    // Who comes back from its details has seen them, and may have decided on it.
    const isNew = sessionVars.lastVisitedPage === 'home'
    if (request) this.open(request, isNew)
    else if (isNew) toastAlert(t('This request is no longer waiting for you.'), 4000)
  }

  protected override show(change: Partial<InboxFilter>) {
    this.wanted = undefined
    super.show(change)
    sessionVars.quickFilterNotification = this.filter.selectedModule
  }
}
