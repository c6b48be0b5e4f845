import { HandedPage } from '#frame/handedPage'
import { html } from '#frame/view'
import { trackView } from '#session/analytics'
import type { Activity } from '../okr.server'
import { activityList } from '../parts'
import { okrState } from '../state'

declare global {
  interface Pages {
    okrActivityLayout: OkrActivityLayout
  }
}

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
