/*
 * Shows the members of the team in `sessionVars.okrTeam` and, to those who may, offers adding
 * members and changing roles. Each load of the list also brings the user's own role in the team up
 * to date, and the rights are worked out from that role at each draw. A changed role therefore
 * shows in rows and buttons after the next load.
 */
import { isOwnCode } from '#base/identity'
import { sessionVars } from '#base/vars'
import { navigate, type QuickAction } from '#frame/pages'
import { showPopup } from '#frame/popups'
import { html, nothing, t } from '#frame/view'
import { HandedPage } from '#ui/handedPage'
import { icon } from '#ui/icon'
import { Fetched } from '#ui/states'
import type { OkrMember } from '../okr.server'
import { memberLine } from '../parts'
import { mayAddMembers } from './rights'
import { getTeamMembersByTeamId, type OkrTeam } from './teams.server'

const showAddTeamMemberLayout = () => navigate('addTeamMember')

export default class OkrTeamMembersLayout extends HandedPage<OkrTeam> {
  protected readonly given = sessionVars.okrTeam
  protected readonly list = 'okrDashboard'

  /**
   * Writes the role into the team object itself, which `sessionVars.okrTeam` refers to as well, so
   * the form for adding members sees it too. A user who isn't among the members, such as an admin
   * from outside, keeps the role known before.
   */
  private members = new Fetched(this, async () => {
    const team = this.handed
    const members = await getTeamMembersByTeamId(team.teamId)
    // The user may have changed their own role.
    team.roleCode = members.find(({ memberCode }) => isOwnCode(memberCode))?.roleCode || team.roleCode
    return members
  })

  /**
   * Reads `given` and allows for its absence, so that asking for the right without a team gives
   * false.
   */
  private get mayAdd() {
    return !!this.given && mayAddMembers(this.given)
  }

  quickActions(): QuickAction[] {
    return this.mayAdd
      ? [{ label: t('Add members'), icon: icon('person-plus'), run: showAddTeamMemberLayout }]
      : []
  }

  /**
   * Closing the popup without a change gives nothing true, and the list stays as it is. Loading
   * again matters for more than the row: the changed role may be the user's own.
   */
  private async changeRole(member: OkrMember) {
    if (await showPopup('changeRolePopupView', { teamId: this.handed.teamId, member }))
      await this.members.load()
  }

  /**
   * An arrow function, so that `this` holds when it is passed to `map`. Without the right the row
   * is plain text rather than a button that leads nowhere.
   */
  private row = (member: OkrMember) =>
    this.mayAdd
      ? html`<button class="list-group-item list-group-item-action" @click=${() => this.changeRole(member)}>
          ${memberLine(member)}<i class="bi bi-chevron-right"></i>
        </button>`
      : html`<div class="list-group-item">${memberLine(member)}</div>`

  override render() {
    return html`<main class="app-main stack">
      <div class="head"><h2>${this.handed.teamName || t('Team')}</h2></div>
      ${this.members.show(members => html`<div class="list-group">${members.map(this.row)}</div>`, {
        empty: { icon: icon('people'), title: t('This team has no members yet') },
      })}
      ${this.members.value && this.mayAdd ? html`<button class="btn btn-light" @click=${showAddTeamMemberLayout}>${t('Add members')}</button>` : nothing}
    </main>`
  }
}
