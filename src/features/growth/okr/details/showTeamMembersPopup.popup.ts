/*
 * Lists the handed members in a sheet, one memberLine each and in the order given. An empty team
 * leaves the list empty, with no text in its place.
 */
import { html, t, View } from '#frame/view'
import { sheet } from '#ui/sheet'
import type { OkrMember } from '../okr.server'
import { memberLine } from '../parts'

/** Those who work on one objective. */
export default class ShowTeamMembersPopup extends View<{ team: OkrMember[] }> {
  override render() {
    return sheet(this, {
      title: t('Team members'),
      body: html`<ul class="list-group">
        ${this.options.team.map(member => html`<li class="list-group-item">${memberLine(member)}</li>`)}
      </ul>`,
    })
  }
}
