import { sessionVars } from '#base/vars'
import { navigate } from '#frame/pages'
import { view } from '#frame/slot'
import { html, nothing, t, View } from '#frame/view'
import type { Id } from '#server/read'
import { avatar } from '#ui/person'
import { section } from '#ui/section'
import { Fetched } from '#ui/states'
import { workflow } from '../workflow'
import { frequencyChoice, questionnaireButton } from './policyControls'
import { getGoalsWorkFlow } from './team.server'

declare global {
  interface Pages {
    myTeamGoalsLayout: MyTeamGoalsLayout
  }
}

/** One reportee's goals. */
export default class MyTeamGoalsLayout extends View {
  private readonly member = sessionVars.selectedTeamMember

  private actors = new Fetched(this, async () => {
    if (!this.member) return
    const { reportee, policy, frequencyCode } = this.member
    return getGoalsWorkFlow(reportee.employeeId, policy.apTemplateId, frequencyCode)
  })

  override init() {
    if (!this.member) navigate('pmsV3dashboard', { replace: true })
  }

  private onChangeFrequency = (frequencyCode: Id) => {
    this.member!.frequencyCode = frequencyCode
    this.actors.loadAnew()
  }

  override render() {
    if (!this.member) return nothing
    const { reportee, policy, frequencyCode } = this.member
    const { employeeId, employeeCode, employeeName } = reportee
    return html`<main class="app-main">
      <section class="card">
        <div class="card-body form">
          <div class="item p-0">
            ${avatar(employeeName)}
            <span><b>${employeeName}</b><small>${employeeCode} · ${policy.policyName}</small></span>
          </div>
          ${frequencyChoice(policy, frequencyCode, this.onChangeFrequency)}
          ${questionnaireButton(policy, { employeeId, employeeName })}
        </div>
      </section>
      ${section(
        { title: t('Goals') },
        view('pmsv3MyNTeamGoalsView', { employeeCode, apTemplateId: policy.apTemplateId, frequencyCode }),
      )}
      ${workflow(this.actors)}
    </main>`
  }
}
