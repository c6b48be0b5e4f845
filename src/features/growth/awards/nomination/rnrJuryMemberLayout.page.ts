/*
 * Hands this nomination's `jury` to the paged list of jurors, and adds nothing else.
 */
import { view } from '#frame/slot'
import { html } from '#frame/view'
import { NominationPage } from '../awardInHand'

export default class RnrJuryMemberLayout extends NominationPage {
  override render() {
    return html`<main class="app-main">${view('juryMemberListView', this.jury)}</main>`
  }
}
