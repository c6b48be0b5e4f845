/*
 * Shows the full list of activities that the dashboard left in the shared OKR state, so this page
 * itself asks the server for nothing.
 */
import { trackView } from '#device/analytics'
import { html } from '#frame/view'
import { HandedPage } from '#ui/handedPage'
import type { Activity } from '../okr.server'
import { activityList } from '../parts'
import { okrState } from '../state'

export default class OkrActivityLayout extends HandedPage<Activity[]> {
  protected readonly given = okrState().activities
  protected readonly list = 'okrDashboard'

  override init() {
    trackView('OKR')
  }

  override render() {
    return html`<main class="app-main">${activityList(this.handed)}</main>`
  }
}
