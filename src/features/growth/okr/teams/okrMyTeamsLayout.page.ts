/*
 * Lists the teams that the user belongs to and leads on to a team's members or to the form for a
 * new team. The chosen team travels in `sessionVars.okrTeam`, which the pages for its members
 * read. `mayCreateTeams` decides about the quick action, the button and the advice shown for an
 * empty list, so the three agree.
 */
import { sessionVars } from '#base/vars'
import { navigate, type QuickAction } from '#frame/pages'
import { html, nothing, t, View } from '#frame/view'
import { icon } from '#ui/icon'
import { Fetched } from '#ui/states'
import { mayCreateTeams } from './rights'
import { getMyOkrTeams, type OkrTeam } from './teams.server'

declare global {
  interface SessionVars {
    /** The team whose members are shown. */
    okrTeam: OkrTeam
  }
}

const showAddTeamLayout = () => navigate('addTeam')

/**
 * The team must be stored before navigating, as the next page reads it while it is being created.
 * It is the list's own object, not a copy.
 */
function showMyTeamMembers(team: OkrTeam) {
  sessionVars.okrTeam = team
  navigate('okrTeamMembers')
}

/**
 * The role's code stands in where the server sends no name for it.
 */
const row = (
  team: OkrTeam,
) => html`<button class="list-group-item list-group-item-action" @click=${() => showMyTeamMembers(team)}>
  <span class="icon"><i class="bi bi-people"></i></span>
  <span><b>${team.teamName || t('Team')}</b><small>${team.roleName || team.roleCode}</small></span>
  <i class="bi bi-chevron-right"></i>
</button>`

export default class OkrMyTeamsLayout extends View {
  private teams = new Fetched(this, getMyOkrTeams)

  quickActions(): QuickAction[] {
    return mayCreateTeams()
      ? [{ label: t('Add Team'), icon: icon('plus-circle'), run: showAddTeamLayout }]
      : []
  }

  override render() {
    const advice = mayCreateTeams()
      ? 'You can create team by clicking on Add Team button'
      : "You don't have access to create team although someone who have access can add you to their team."
    // The button waits for the list's value, so that it doesn't appear first and then get pushed
    // down by the rows.
    return html`<main class="app-main stack">
      ${this.teams.show(teams => html`<div class="list-group">${teams.map(row)}</div>`, {
        empty: { icon: icon('people'), title: t('Currently you are not part of any team.'), text: t(advice) },
      })}
      ${this.teams.value && mayCreateTeams() ? html`<button class="btn btn-light" @click=${showAddTeamLayout}>${t('Add Team')}</button>` : nothing}
    </main>`
  }
}
