/*
 * Shows the chosen teams with their people on the day shown, and offers the roster actions for all
 * these teams together. The teams come from the shared state through `given`, while their people
 * are fetched team by team and matched back by team id. The target of the actions carries joined
 * team ids as its code, such as 'T1,T2', and its number counts teams, not members.
 */
import { html, t } from '#frame/view'
import { dayInWords } from '#ui/dayStepper'
import { fold } from '#ui/fold'
import { Following } from '#ui/following'
import { HandedPage } from '#ui/handedPage'
import { loadingRows } from '#ui/states'
import { rosterButtons } from './actions/actions'
import { rosterPerson } from './parts'
import { fetchWholeRoster, nobody, type RosterTeam } from './roster.server'
import { oneDay } from './rules'
import { dayShown, roster } from './store'

/** The chosen teams' shifts of a day, and the way to plan for all their members. */
export default class TeamRoster extends HandedPage<RosterTeam[]> {
  protected readonly list = 'mark_attendance'
  private roster = roster().watch(this)

  /** Each team's people, by its id: the roster on hand doesn't say who is in which. */
  private members = new Following(
    this,
    () => {
      // The count of changes is followed along with the ids, so that a change to the roster
      // fetches the people again though the teams are the same.
      const { selectedTeam, changes } = this.roster
      return { ids: selectedTeam.map(({ teamID }) => teamID), changes }
    },
    async ({ ids }) => {
      // The requests run side by side. Each has its own catch, because one uncaught failure would
      // reject `Promise.all` and lose the other teams' answers.
      const answers = ids.map(async id => {
        const { employees = [] } = await fetchWholeRoster(oneDay(dayShown()), {
          EmployeeCodes: id,
          from: 'team',
        }).catch(nobody)
        // Typed as a pair, which the Map constructor needs; a plain array would be typed as a
        // mixed list.
        return [id, employees] as const
      })
      return new Map(await Promise.all(answers))
    },
  )

  protected get given() {
    const { selectedTeam } = this.roster
    return selectedTeam.length ? selectedTeam : undefined
  }

  override render() {
    const teams = this.handed
    return html`
      <main class="app-main stack">
        <p class="box"><i class="bi bi-calendar-event"></i>${dayInWords(dayShown())}</p>
        ${teams.map(team => html`<section class="card px-3 pb-1">${fold(team.teamName || team.teamID, this.people(team), false)}</section>`)}
      </main>
      <section class="app-actions" aria-label=${t('Actions')}>
        ${rosterButtons(this, {
          employeesCode: teams.map(({ teamID }) => teamID).join(','),
          numberOfEmployees: teams.length,
          from: 'team',
          days: oneDay(dayShown()),
        })}
      </section>`
  }

  private people({ teamID }: RosterTeam) {
    return this.members.show(
      members => {
        const people = members?.get(teamID) ?? []
        return people.length
          ? html`${people.map(one => html`<div class="item px-0">${rosterPerson(one, dayShown())}</div>`)}`
          : html`<p class="small pb-2">${t('No employees found')}</p>`
      },
      { loading: () => loadingRows(1) },
    )
  }
}
