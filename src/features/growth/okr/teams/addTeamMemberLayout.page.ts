/*
 * Shows the form that adds an employee, with a role, to the team last opened. The team comes from
 * `sessionVars.okrTeam`, which the list of teams sets, and the roles are fetched for the select.
 * After a successful send the page leaves for the team's members.
 */
import { sessionVars } from '#base/vars'
import { toastAlert } from '#frame/toast'
import { html, t } from '#frame/view'
import { asGiven } from '#server/read'
import { Form } from '#ui/form'
import { HandedPage } from '#ui/handedPage'
import { Fetched } from '#ui/states'
import { formPage, leaveFormFor } from '../formPage'
import { employeeField, type OkrEmployee, roleField } from './fields'
import { mayAddMembers } from './rights'
import { addTeamMember, getTeamRoles, type OkrTeam } from './teams.server'

export default class AddTeamMemberLayout extends HandedPage<OkrTeam> {
  /**
   * The right is checked here too, not just where the button is shown, since the page can be
   * reached by its address. Without the right nothing is given, and the user ends on the
   * dashboard.
   */
  protected readonly given =
    sessionVars.okrTeam && mayAddMembers(sessionVars.okrTeam) ? sessionVars.okrTeam : undefined
  protected readonly list = 'okrDashboard'
  private roles = new Fetched(this, getTeamRoles)

  /**
   * The role starts as '', the value of the disabled "Select" choice, so a role must be picked
   * before the check passes.
   */
  private form = new Form<{ employee?: OkrEmployee; role: string }>(
    this,
    { role: '' },
    ({ employee, role }) => ({
      employee: !employee && 'Please choose an employee.',
      role: !role && 'Please choose a role.',
    }),
  )

  private add = async () => {
    const { teamId } = this.handed
    // The `!` on the employee leans on the form's check, which asks for one.
    await this.form.send(({ employee, role }) =>
      addTeamMember({ teamId, employeeCode: employee!.value, roleId: asGiven(role, this.roles.value) }),
    )
    toastAlert(t('Member added.'))
    leaveFormFor(this, 'okrTeamMembers')
  }

  override render() {
    return formPage({
      body: html`<h2>${this.handed.teamName || t('Team')}</h2>
      ${employeeField({ label: t('Employee'), ...this.form.bind('employee') })}
      ${roleField(this.roles, this.form.bind('role'))}`,
      action: t('Add'),
      onSubmit: this.add,
      onCancel: () => leaveFormFor(this, 'okrTeamMembers'),
    })
  }
}
