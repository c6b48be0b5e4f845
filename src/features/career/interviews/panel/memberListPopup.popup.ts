/*
 * Lists the members of the panel named in the options, fetching them by panelId. It opens from a
 * member's row and from the interview popup.
 */
import { html, t, View } from '#frame/view'
import { sheet } from '#ui/sheet'
import { Fetched } from '#ui/states'
import { panelMemberLines } from './memberLines'
import { getMemberByPanelId } from './panel.server'

/** Who sits on one panel. */
export default class MemberListPopup extends View<{ panelId: string; panelName: string }> {
  /**
   * The answer's chairman codes aren't needed here, as each member's isChairman brings the badge.
   */
  private members = new Fetched(this, async () => (await getMemberByPanelId(this.options.panelId)).members)

  override render() {
    return sheet(this, {
      title: this.options.panelName || t('Panel members'),
      body: this.members.show(
        members => html`<ul class="list-group">
          ${members.map(member => html`<li class="list-group-item px-0">${panelMemberLines(member)}</li>`)}
        </ul>`,
        { empty: { title: t('No data found') } },
      ),
    })
  }
}
