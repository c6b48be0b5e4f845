import { navigate } from '#frame/pages'
import { html, nothing, t, View } from '#frame/view'
import { dayInWords } from '#ui/dayStepper'
import { fold } from '#ui/fold'
import { Following } from '#ui/following'
import { failedLine, loadingRows } from '#ui/states'
import { actionButtons } from './actions/actions'
import { outdatedLine, personLine } from './parts'
import { fetchWholeRoster, type Team } from './roster.server'
import { oneDay } from './rules'
import { dayShown, employeeOf, roster } from './store'

declare global {
  interface Pages {
    rosterTeamDetails: TeamRoster
  }
}

/** The chosen teams' shifts of a day, and the way to plan for all their members. */
export default class TeamRoster extends View {
  private roster = roster().watch(this)

  /** The members whom a search or a filter keeps out of the roster on hand. */
  private others = new Following(
    this,
    () => {
      const { selectedTeam, changes } = this.roster
      const codes = selectedTeam.flatMap(team => team.employeeCodes).filter(code => !employeeOf(code))
      return codes.length > 0 && { codes, changes }
    },
    ({ codes }) => fetchWholeRoster(oneDay(dayShown()), { EmployeeCodes: codes.join(',') }),
  )

  override init() {
    if (!this.roster.selectedTeam.length) navigate('mark_attendance', { replace: true })
  }

  override render() {
    const teams = this.roster.selectedTeam
    if (!teams.length) return nothing
    return html`
      <main class="app-main stack">
        <p class="box"><i class="bi bi-calendar-event"></i>${dayInWords(dayShown())}</p>
        ${outdatedLine()}
        ${teams.map(team => html`<section class="card px-3 pb-1">${fold(team.teamName || team.teamID, this.members(team), false)}</section>`)}
      </main>
      <section class="app-actions" aria-label=${t('Actions')}>
        ${actionButtons(this, {
          employeesCode: teams.map(({ teamID }) => teamID).join(','),
          numberOfEmployees: teams.length,
          from: 'team',
          days: oneDay(dayShown()),
        })}
      </section>`
  }

  private members({ employeeCodes }: Team) {
    const { value, isLoading, error } = this.others
    const members = employeeCodes.flatMap(
      code => employeeOf(code) ?? value?.employees?.find(({ EmployeeCode }) => EmployeeCode === code) ?? [],
    )
    const isWhole = members.length === employeeCodes.length
    if (!members.length && !isLoading && !error)
      return html`<p class="small pb-2">${t('No employees found')}</p>`
    return html`
      ${members.map(member => html`<div class="item px-0">${personLine(member, dayShown())}</div>`)}
      ${isLoading && !isWhole ? loadingRows(1) : nothing}
      ${isWhole ? nothing : failedLine(this.others, t('Some of the team did not load'))}`
  }
}
