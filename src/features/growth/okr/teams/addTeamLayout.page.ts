/*
 * Shows the form that creates a team from a name and, if wanted, a leader. The right to create
 * teams is what the page is handed as `given`, with the dashboard named as its `list`. Once the
 * team is stored, the page tells so and leaves for the user's teams, where Cancel leads too.
 */
import { toastAlert } from '#frame/toast'
import { html, t } from '#frame/view'
import { field } from '#ui/field'
import { Form } from '#ui/form'
import { HandedPage } from '#ui/handedPage'
import { formPage, leaveFormFor } from '../formPage'
import { employeeField, type OkrEmployee } from './fields'
import { mayCreateTeams } from './rights'
import { createTeam } from './teams.server'

export default class AddTeamLayout extends HandedPage<boolean> {
  protected readonly given = mayCreateTeams()
  protected readonly list = 'okrDashboard'

  /**
   * A name of spaces alone counts as missing. The leader has no check, as it is optional.
   */
  private form = new Form<{ name: string; leader?: OkrEmployee }>(this, { name: '' }, ({ name }) => ({
    name: !name.trim() && 'Please enter a name.',
  }))

  private create = async () => {
    // The check trims only for itself, so the name is trimmed again for sending. The message and
    // the way out wait for this to succeed.
    await this.form.send(({ name, leader }) => createTeam(name.trim(), leader?.value))
    toastAlert(t('Team created.'))
    leaveFormFor(this, 'okrMyTeamsLayout')
  }

  override render() {
    return formPage({
      body: html`${field({ label: t('Team name'), ...this.form.bind('name') })}
      ${employeeField({ label: t('Team leader (optional)'), ...this.form.bind('leader') })}`,
      action: t('Create team'),
      onSubmit: this.create,
      onCancel: () => leaveFormFor(this, 'okrMyTeamsLayout'),
    })
  }
}
