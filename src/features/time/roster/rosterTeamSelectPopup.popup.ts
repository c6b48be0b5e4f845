/*
 * Offers the given teams as ticks and leads on to their page once at least one is ticked. The form
 * holds ids alone, starting from the teams selected earlier. On submit the matching teams are
 * written to the shared state before navigating, since the next page reads them from there.
 */
import { navigate } from '#frame/pages'
import { html, t, View } from '#frame/view'
import { faultText, tick } from '#ui/field'
import { Form } from '#ui/form'
import { sheet } from '#ui/sheet'
import { toggled } from '#ui/toggled'
import type { RosterTeam } from './roster.server'
import { roster } from './store'

/** Leads to the page of the teams that the user ticks. */
export default class TeamChoice extends View<{ teams: RosterTeam[] }> {
  private form: Form<{ ids: string[] }> = new Form(
    this,
    { ids: roster().value.selectedTeam.map(({ teamID }) => teamID) },
    () => ({ ids: !this.chosen.length && 'Please select a team.' }),
    { isSearch: true },
  )

  /**
   * Follows the order of the options, not of the ticks. An earlier id that isn't among the options
   * drops out, and doesn't satisfy the form's check.
   */
  private get chosen() {
    return this.options.teams.filter(({ teamID }) => this.form.values.ids.includes(teamID))
  }

  private showTeams = () => {
    if (!this.form.check()) return
    roster().set({ selectedTeam: this.chosen })
    navigate('rosterTeamDetails')
  }

  override render() {
    const { ids } = this.form.values
    return sheet(this, {
      title: t('Roster filters'),
      body: html`<div role="group" aria-label=${t('Teams')}>
        ${this.options.teams.map(({ teamID, teamName }) =>
          tick({
            label: teamName || teamID,
            isOn: ids.includes(teamID),
            onChange: () => this.form.set({ ids: toggled(ids, teamID) }),
          }),
        )}
        ${faultText(this.form.error('ids'))}
      </div>`,
      foot: html`<button class="btn btn-primary w-100">${t('Show teams')}</button>`,
      onSubmit: this.showTeams,
    })
  }
}
