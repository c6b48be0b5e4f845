/*
 * Shows a manager the goals of one reportee under a chosen frequency, with the sheet that waits
 * and the workflow around it. The reportee, the policy and the frequency come in one object handed
 * over through `sessionVars`. A new frequency is written back into that object, and the redraw
 * then passes it to the goals and the workflow alike.
 */
import { sessionVars } from '#base/vars'
import { view } from '#frame/slot'
import { html, t } from '#frame/view'
import type { Id } from '#server/read'
import { Following } from '#ui/following'
import { HandedPage } from '#ui/handedPage'
import { avatar, faceOf } from '#ui/person'
import { section } from '#ui/section'
import { waitingSheet, workflow } from '../workflow'
import { frequencyChoice, questionnaireButton } from './policyControls'
import { getGoalsWorkFlow } from './team.server'

/** One reportee's goals. */
export default class MyTeamGoalsLayout extends HandedPage<SessionVars['selectedTeamMember']> {
  protected readonly given = sessionVars.selectedTeamMember

  protected readonly list = 'pmsV3dashboard'

  /**
   * The first function names the frequency, the second asks for the workflow under it, so the
   * actors belong to the frequency on screen.
   */
  private actors = new Following(
    this,
    () => this.handed.frequencyCode,
    frequencyCode =>
      getGoalsWorkFlow(this.handed.reportee.employeeId, this.handed.policy.apTemplateId, frequencyCode),
  )

  /**
   * Changing a field of the handed object is not noticed by itself, hence the explicit redraw. The
   * manager's own remembered frequency is left alone.
   */
  private onChangeFrequency = (frequencyCode: Id) => {
    this.handed.frequencyCode = frequencyCode
    this.requestUpdate()
  }

  override render() {
    const { reportee, policy, frequencyCode } = this.handed
    const { employeeId, employeeCode, employeeName } = reportee
    return html`<main class="app-main">
      <section class="card">
        <div class="card-body form">
          <div class="item p-0">
            ${avatar(employeeName, faceOf(employeeCode))}
            <span><b>${employeeName}</b><small>${employeeCode} · ${policy.policyName}</small></span>
          </div>
          ${frequencyChoice(policy, frequencyCode, this.onChangeFrequency)}
          ${questionnaireButton(policy, { employeeId, employeeName })}
        </div>
      </section>
      ${waitingSheet(this.actors)}
      ${section(
        { title: t('Goals') },
        view('pmsv3MyNTeamGoalsView', { employeeCode, apTemplateId: policy.apTemplateId, frequencyCode }),
      )}
      ${workflow(this.actors)}
    </main>`
  }
}
