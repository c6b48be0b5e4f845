import { dotted } from '#base/lines'
import { sessionVars } from '#base/vars'
import { navigate } from '#frame/pages'
import { html, t, View } from '#frame/view'
import { type Id, isSameId } from '#server/read'
import { select } from '#ui/choices'
import { icon } from '#ui/icon'
import { avatar, faceOf } from '#ui/person'
import { Fetched } from '#ui/states'
import { frequencyChoice } from './policyControls'
import { type GoalPolicy, getMyReportees, getTeamGoalsCreationFrequency, type Reportee } from './team.server'

declare global {
  interface Views {
    reporteeList: ReporteeList
  }
  interface SessionVars {
    /** The reportee whose goals are shown. */
    selectedTeamMember: { reportee: Reportee; policy: GoalPolicy; frequencyCode: Id }
  }
}

/** The user's reportees who have a goal sheet under a policy and a frequency. */
export default class ReporteeList extends View {
  private policy?: GoalPolicy
  private frequencyCode?: Id

  private policies = new Fetched(this, async () => {
    const policies = await getTeamGoalsCreationFrequency()
    this.onChangePolicy(sessionVars.pmsSelectedPolicyAPTemplateID, policies)
    return policies
  })

  private reportees = new Fetched(this, async () =>
    this.policy && this.frequencyCode ? getMyReportees(this.policy.apTemplateId, this.frequencyCode) : [],
  )

  private onChangePolicy(template: Id | undefined, policies: GoalPolicy[]) {
    this.policy = policies.find(({ apTemplateId }) => isSameId(apTemplateId, template)) ?? policies.at(0)
    this.onChangeFrequency(this.policy?.frequencies.at(0)?.frequncyCode)
  }

  private onChangeFrequency = (frequencyCode?: Id) => {
    this.frequencyCode = frequencyCode
    this.reportees.loadAnew()
  }

  private showGoals(reportee: Reportee) {
    sessionVars.selectedTeamMember = { reportee, policy: this.policy!, frequencyCode: this.frequencyCode! }
    navigate('myTeamGoalsLayout')
  }

  private row = (reportee: Reportee) => {
    const { employeeName, employeeCode, designation, goalCount } = reportee
    const goals = goalCount !== undefined && `${goalCount} ${t(goalCount === 1 ? 'goal' : 'goals')}`
    return html`<button class="list-group-item list-group-item-action" @click=${() => this.showGoals(reportee)}>
      ${avatar(employeeName, faceOf(employeeCode))}
      <span><b>${employeeName}</b><small>${dotted(designation, goals)}</small></span>
      <i class="bi bi-chevron-right"></i>
    </button>`
  }

  private content(policies: GoalPolicy[]) {
    return html`<div class="stack">
      <div class="card">
        <div class="card-body form">
          ${select({
            id: 'selectPolicyOption',
            label: t('Policy'),
            value: this.policy?.apTemplateId,
            choices: policies.map(({ apTemplateId, policyName }) => ({
              value: apTemplateId,
              label: policyName,
            })),
            onChange: template => this.onChangePolicy(template, policies),
          })}
          ${frequencyChoice(this.policy, this.frequencyCode, this.onChangeFrequency)}
        </div>
      </div>
      ${this.reportees.show(all => html`<div class="list-group">${all.map(this.row)}</div>`, {
        empty: { icon: icon('people'), title: t('Nobody has goals here') },
      })}
    </div>`
  }

  override render() {
    return this.policies.show(policies => this.content(policies), {
      empty: {
        icon: icon('people'),
        title: t('No team goals'),
        text: t('The goals of those who report to you appear here.'),
      },
    })
  }
}
