/*
 * Lets the user pick a policy and a frequency and lists the reportees found under both. The
 * policies load first; the policy and frequency in force are derived from them by getters, so a
 * default counts without being stored. These two codes form the request for the reportees. A press
 * on a reportee puts the person, policy and frequency into the session and opens the page of their
 * goals.
 */
import { dotted } from '#base/lines'
import { sessionVars } from '#base/vars'
import { navigate } from '#frame/pages'
import { html, state, t, View } from '#frame/view'
import { type Id, isSameId } from '#server/read'
import { select } from '#ui/choices'
import { Following } from '#ui/following'
import { icon } from '#ui/icon'
import { avatar, faceOf } from '#ui/person'
import { Fetched } from '#ui/states'
import { frequencyChoice } from './policyControls'
import { type GoalPolicy, getMyReportees, getTeamGoalsCreationFrequency, type Reportee } from './team.server'

declare global {
  interface SessionVars {
    /** The reportee whose goals are shown. */
    selectedTeamMember: { reportee: Reportee; policy: GoalPolicy; frequencyCode: Id }
  }
}

/** The user's reportees who have a goal sheet under a policy and a frequency. */
export default class ReporteeList extends View {
  /**
   * Starts from the policy held in the session; a later choice stays in this view and isn't
   * written back.
   */
  @state() private template = sessionVars.pmsSelectedPolicyAPTemplateID
  /** Without one the policy's first frequency counts. */
  @state() private chosenFrequency?: Id
  private policies = new Fetched(this, getTeamGoalsCreationFrequency)
  /**
   * The request is `false` until a frequency is known, as while the policies load or where the
   * policy has none.
   */
  private reportees = new Following(
    this,
    () => !!this.frequencyCode && { template: this.policy!.apTemplateId, code: this.frequencyCode },
    ({ template, code }) => getMyReportees(template, code),
  )

  /**
   * Falls back to the first policy when the template is unset or isn't among those loaded.
   * Undefined while nothing has loaded or the list is empty.
   */
  private get policy(): GoalPolicy | undefined {
    const all = this.policies.value ?? []
    return all.find(({ apTemplateId }) => isSameId(apTemplateId, this.template)) ?? all[0]
  }

  private get frequencyCode(): Id | undefined {
    return this.chosenFrequency ?? this.policy?.frequencies[0]?.frequncyCode
  }

  /**
   * The frequency is cleared along with the policy: its code comes from the former policy, and
   * `frequencyCode` would go on preferring it to the new policy's first one.
   */
  private onChangePolicy = (template: Id) => {
    this.template = template
    this.chosenFrequency = undefined
  }

  private showGoals(reportee: Reportee) {
    sessionVars.selectedTeamMember = { reportee, policy: this.policy!, frequencyCode: this.frequencyCode! }
    navigate('myTeamGoalsLayout')
  }

  private row = (reportee: Reportee) => {
    const { employeeName, employeeCode, designation, goalCount } = reportee
    // An unknown count gives `false` in place of a text, while 0 is a known count and reads "0
    // goals".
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
            onChange: this.onChangePolicy,
          })}
          ${frequencyChoice(this.policy, this.frequencyCode, code => (this.chosenFrequency = code))}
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
        text: t('The goals of people who report to you appear here.'),
      },
    })
  }
}
