/*
 * Lists the goals of one employee, policy and frequency as buttons, each with its perspective,
 * weight, number of tasks and approval badge. The view's options are the request itself: they go
 * to the server call as they stand. A press on a goal puts the same options, with that goal added,
 * into the session and then opens the page of its tasks.
 */
import { dotted } from '#base/lines'
import { sessionVars } from '#base/vars'
import { navigate } from '#frame/pages'
import { html, t, View } from '#frame/view'
import { Following } from '#ui/following'
import { icon } from '#ui/icon'
import { goalBadge, weightText } from '../../shared/goalFacts'
import { type GoalsOf, type GoalWithTasks, getMyTeamMemberGoals } from './team.server'

declare global {
  interface SessionVars {
    /** The goal whose tasks are shown, and the list that it stands in. */
    selectedGoalsForTask: GoalsOf & { selectedGoalsWith: GoalWithTasks }
  }
}

/** Somebody's goals of one cycle and frequency; each leads to its tasks. */
export default class Pmsv3MyNTeamGoalsView extends View<GoalsOf> {
  private goals = new Following(this, () => this.options, getMyTeamMemberGoals)

  private showTasks(selectedGoalsWith: GoalWithTasks) {
    // Set before navigating, so that the next page finds it. The options go along because the goal
    // alone doesn't hold the policy and frequency it was listed under.
    sessionVars.selectedGoalsForTask = { ...this.options, selectedGoalsWith }
    navigate('pmsV3GoalsWithTaskLayout')
  }

  /**
   * An arrow field, since `render` hands it to `map` without its object and the press needs
   * `this`.
   */
  private row = (goal: GoalWithTasks) => {
    const { goalName, perspectiveName, weightage, tasks, approvalStatus } = goal
    const taskCount = `${tasks.length} ${t(tasks.length === 1 ? 'task' : 'tasks')}`
    return html`<button class="list-group-item list-group-item-action" @click=${() => this.showTasks(goal)}>
      <span>
        <b>${goalName}</b>
        <small>${dotted(perspectiveName, weightText(weightage), taskCount)}</small>
      </span>
      ${goalBadge({ ApprovalGoalStatus: approvalStatus })}<i class="bi bi-chevron-right"></i>
    </button>`
  }

  override render() {
    return this.goals.show(goals => html`<div class="list-group">${goals.map(this.row)}</div>`, {
      empty: {
        icon: icon('flag'),
        title: t('No goals'),
        text: t('Goals appear here as soon as they are set under “Actions”.'),
      },
    })
  }
}
