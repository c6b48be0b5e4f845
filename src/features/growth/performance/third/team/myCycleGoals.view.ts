import { getEmployeeCode } from '#base/identity'
import { sessionVars } from '#base/vars'
import { view } from '#frame/slot'
import { html, t, View } from '#frame/view'
import { type Id, isSameId } from '#server/read'
import { Fetched } from '#ui/states'
import { frequencyChoice, questionnaireButton } from './policyControls'
import { type GoalPolicy, getGoalsCreationFrequency } from './team.server'

declare global {
  interface SessionVars {
    /** The frequency that the user chose last for their own goals. */
    selectedGoalsCreationFrequency: { apTemplateId: Id; selectedFrequency: Id }
  }
}

/** The user's own goals of the chosen cycle. */
export default class MyCycleGoals extends View {
  private policy = new Fetched(this, async () => {
    const template = sessionVars.pmsSelectedPolicyAPTemplateID
    const policy = template ? await getGoalsCreationFrequency(template) : undefined
    const [first] = policy?.frequencies ?? []
    return policy && first && { ...policy, first }
  })

  private content(policy: GoalPolicy & { first: GoalPolicy['frequencies'][number] }) {
    const { apTemplateId, first } = policy
    const chosen = sessionVars.selectedGoalsCreationFrequency
    const frequencyCode =
      chosen && isSameId(chosen.apTemplateId, apTemplateId) ? chosen.selectedFrequency : first.frequncyCode
    const choose = (selectedFrequency: Id) => {
      sessionVars.selectedGoalsCreationFrequency = { apTemplateId, selectedFrequency }
      this.requestUpdate()
    }
    return html`<div class="stack">
      <div class="card">
        <div class="card-body form">${frequencyChoice(policy, frequencyCode, choose)} ${questionnaireButton(policy)}</div>
      </div>
      ${view('pmsv3MyNTeamGoalsView', { employeeCode: getEmployeeCode(), apTemplateId, frequencyCode })}
    </div>`
  }

  override render() {
    return this.policy.show(policy => this.content(policy), {
      empty: { title: t('No goals'), text: t('No goals are set in this cycle.') },
    })
  }
}
