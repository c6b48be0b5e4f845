/*
 * Shows the user's own goals of the chosen cycle under one frequency, with a way into their goal
 * sheet while that is open. The waiting sheets are handed in through the options, whereas the
 * policy is fetched here for the template named in `sessionVars`. The chosen frequency lives in
 * `sessionVars` too, so it outlasts this view; it feeds both the choice and the goals shown below
 * it.
 */
import { getEmployeeCode } from '#base/identity'
import { sessionVars } from '#base/vars'
import { view } from '#frame/slot'
import { html, nothing, t, View } from '#frame/view'
import { type Id, isSameId } from '#server/read'
import { actionRow } from '#ui/actionRow'
import { icon } from '#ui/icon'
import { coming, Fetched } from '#ui/states'
import { containerTypes } from '../../shared/container'
import { openRow } from '../dashboard/sheetRows'
import type { SheetRow } from '../openSheet'
import { frequencyChoice, questionnaireButton } from './policyControls'
import { type GoalPolicy, getGoalsCreationFrequency } from './team.server'

declare global {
  interface SessionVars {
    /** The frequency that the user chose last for their own goals. */
    selectedGoalsCreationFrequency: { apTemplateId: Id; selectedFrequency: Id }
  }
}

interface Options {
  /** The cycle's sheets that wait for the user; undefined while they are on their way. */
  waiting?: SheetRow[]
}

/** The user's own goals of the chosen cycle, and the way to their sheet while that waits for them. */
export default class MyCycleGoals extends View<Options> {
  /**
   * Without a template, a policy or a first frequency this gives a falsy value, and `render` shows
   * its "No goals" text. `content` can therefore rely on `first` being there.
   */
  private policy = new Fetched(this, async () => {
    const template = sessionVars.pmsSelectedPolicyAPTemplateID
    const policy = template ? await getGoalsCreationFrequency(template) : undefined
    const [first] = policy?.frequencies ?? []
    return policy && first && { ...policy, first }
  })

  /**
   * Undefined and empty differ here: while the list is on its way a placeholder stands in, but a
   * list without the user's own sheet shows nothing.
   */
  private ownSheet() {
    const { waiting } = this.options
    if (!waiting) return coming
    // The list can also hold sheets of other people or of other types, so both the type and the
    // person are compared.
    const own = waiting.find(
      ({ Type, GoalForWhom }) =>
        Type === containerTypes.setting &&
        isSameId(GoalForWhom, sessionVars.pmsAuthenticationDetails?.EmployeeId),
    )
    if (!own) return nothing
    const open = () => openRow(own, this.signal)
    return html`<div class="list-group">
      ${
        own.IsWrittenByManager
          ? actionRow(
              icon('hourglass-split'),
              'These goals are waiting for you',
              'Accept or return them',
              open,
            )
          : actionRow(icon('plus-circle'), 'Add or change goals', 'Your goal sheet is still open', open)
      }
    </div>`
  }

  private content(policy: GoalPolicy & { first: GoalPolicy['frequencies'][number] }) {
    const { apTemplateId, first } = policy
    // The remembered choice counts for its own template alone, since another policy may not offer
    // that frequency. A choice made under template 5 is passed over under template 6, which starts
    // with its first one.
    const chosen = sessionVars.selectedGoalsCreationFrequency
    const frequencyCode =
      chosen && isSameId(chosen.apTemplateId, apTemplateId) ? chosen.selectedFrequency : first.frequncyCode
    // The choice is stored outside the view's own state, so the redraw has to be asked for.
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

  /**
   * The sheet's row stands outside the policy's states, so it can be used even while the policy
   * loads or turns out empty.
   */
  override render() {
    return html`<div class="stack">
      ${this.ownSheet()}
      ${this.policy.show(policy => this.content(policy), {
        empty: { title: t('No goals'), text: t('No goals are set in this cycle.') },
      })}
    </div>`
  }
}
