/*
 * Wraps the profile view in a page, passing on the employee that was left in the session
 * variables, with the leader board named as its list.
 */
import { sessionVars } from '#base/vars'
import { view } from '#frame/slot'
import { html } from '#frame/view'
import { HandedPage } from '#ui/handedPage'

export default class RnrLeaderBoardProfilePage extends HandedPage<SessionVars['selectedEmployeeProfile']> {
  protected readonly given = sessionVars.selectedEmployeeProfile
  protected readonly list = 'rnrLeaderBoard'

  override render() {
    return html`<main class="app-main">${view('rnrLeaderBoardProfile', this.handed)}</main>`
  }
}
