/*
 * Shows a member with a select of roles and posts the chosen one for the team. The page of members
 * opens it with the team's id and the member, waits for its result and loads its list again on
 * true.
 */
import { html, t, View } from '#frame/view'
import { asGiven, type Id } from '#server/read'
import { Form } from '#ui/form'
import { sheet } from '#ui/sheet'
import { Fetched } from '#ui/states'
import type { OkrMember } from '../okr.server'
import { memberLine } from '../parts'
import { roleField } from './fields'
import { changeRole, getTeamRoles } from './teams.server'

/** Gives true once the role is changed. */
export default class ChangeRolePopupView extends View<{ teamId: Id; member: OkrMember }, boolean> {
  private roles = new Fetched(this, getTeamRoles)
  /**
   * The role that the member has now isn't preselected: the select starts empty and a choice is
   * required.
   */
  private form = new Form(this, { role: '' }, ({ role }) => ({ role: !role && 'Please choose a role.' }))

  private change = async () => {
    const { teamId, member } = this.options
    await this.form.send(({ role }) =>
      changeRole({ teamId, employeeCode: member.memberCode, roleId: asGiven(role, this.roles.value) }),
    )
    // Stays behind the awaited send, so that a change that failed doesn't give true and make the
    // list load again.
    this.close(true)
  }

  override render() {
    return sheet(this, {
      title: t('Change role'),
      body: html`<div class="item px-0">${memberLine(this.options.member)}</div>
        ${roleField(this.roles, this.form.bind('role'))}`,
      foot: html`<button class="btn btn-primary w-100">${t('Change role')}</button>`,
      onSubmit: this.change,
    })
  }
}
