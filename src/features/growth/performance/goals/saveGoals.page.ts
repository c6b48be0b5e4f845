/*
 * Shows one goal of a perspective at a time, below a strip to move between them, either to read or
 * as a form. `GoalPage` keeps the sheet, the chosen goal and the form; this class adds the
 * comments, the approver's decision and the choice in the strip. After a decision or an addition
 * the sheet is reloaded, so the strip and the goal show what the server holds.
 */
import { trackView } from '#device/analytics'
import { showPopup } from '#frame/popups'
import { toastAlert } from '#frame/toast'
import { html, nothing, t } from '#frame/view'
import type { Id } from '#server/read'
import { Following } from '#ui/following'
import { pmsGoalsComments } from '../shared/comments.server'
import { goalInputs, goalStrip } from '../shared/goalInputs'
import { draftName } from '../shared/goalMark'
import { goalsAsRead } from '../shared/goalsAsRead'
import { mayChange } from '../shared/guard'
import type { Goal } from '../shared/sheet'
import { tasksOfGoal } from '../tasks/tasksOfGoal'
import { decisionButtons, rejectGoal } from './decisions'
import { isDeciding } from './finalAction'
import { commentedGoal, goalComments } from './goalComments'
import { GoalPage } from './goalPage'
import { pmsApproveGoal } from './goals.server'

/** A perspective's goals as the board opens them: one at a time, with the approver's decision and the comments. */
export default class SaveGoals extends GoalPage {
  protected readonly list = 'pmsMainGoalsList'
  /**
   * The key is false on a sheet that can't be changed and undefined for a new goal, so only a
   * saved goal on an open sheet gives an id to load comments for.
   */
  private comments = new Following(
    this,
    () => this.canChange && this.goalId,
    goalId => pmsGoalsComments(goalId, this.container.FrequencyCodeId),
  )

  override init() {
    trackView('PMS')
  }

  /** A new goal waits while another one of the strip is looked at. */
  protected override get draftName() {
    // A read-only page keeps no draft. Otherwise the inherited name wins, and the fallback
    // contains the perspective, so that unfinished goals of two perspectives don't mix.
    if (!this.canChange) return undefined
    return super.draftName ?? draftName(this.container, `for ${this.perspectiveId}`)
  }

  /**
   * Reloading comes first, as the new goal can be chosen only once it is in the perspective's
   * list.
   */
  protected async added(goalId: Id) {
    await this.reload()
    this.choose(goalId)
  }

  /**
   * No id stands for a new goal, which needs the setting period to be open. Existing goals can be
   * looked at regardless.
   */
  private choose = (goalId?: Id) => {
    if (goalId === undefined && !mayChange('setting')) return
    this.show(goalId)
  }

  /**
   * `goalsAsRead` has to finish before the approval is sent; if it throws, nothing is approved.
   */
  private async approveGoal(goal: Goal) {
    if (!mayChange('approval')) return
    await goalsAsRead(this.sheet, [goal])
    toastAlert((await pmsApproveGoal(this.container, goal.Id, 'Approved')) || t('Goal Approved.'))
    await this.reload()
  }

  private shown(goal: Goal) {
    const { container } = this
    if (!this.canChange) return html`${this.facts(goal)}${tasksOfGoal(goal)}`
    // Reloads only if `rejectGoal` gives a truthy result, so a return that was called off leaves
    // the page alone.
    const onReturn = async () => (await rejectGoal(this, container, this.sheet, goal)) && this.reload()
    const onAdd = () =>
      showPopup('pmsComment', { ...commentedGoal(container, goal), onAdded: this.comments.load })
    return html`${this.facts(goal)}
    ${
      isDeciding(container)
        ? html`<div class="d-flex gap-2 mt-2">${decisionButtons(goal, onReturn, () => this.approveGoal(goal))}</div>`
        : nothing
    }
    ${tasksOfGoal(goal)} ${goalComments(this.comments, { onAdd })}`
  }

  /**
   * Without a goal, or while one is being edited, the form takes the place of the facts. The strip
   * stays in both cases.
   */
  protected content(goal?: Goal) {
    const { perspective, goalId, canChange } = this
    return html`<p class="small mb-1 px-1">${perspective?.PerspectiveName}</p>
      ${goalStrip({ goals: perspective?.Goals ?? [], goalId, canAdd: canChange, onChange: this.choose })}
      ${goal && !this.isEditing ? this.shown(goal) : this.goalForm(goalInputs(this.form, this.rules))}`
  }
}
