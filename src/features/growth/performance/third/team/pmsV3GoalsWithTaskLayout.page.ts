/*
 * Shows one goal with its tasks, and lets the user add, change, check in on or delete them. The
 * goal itself comes handed over through `sessionVars`, while its policy, tasks and workflow are
 * fetched separately, so each can load or fail without the others. Adding and editing go through
 * the same popup, and deleting through a question for a remark. After each of these the tasks are
 * loaded again if the dialog reports success; the goal's own card is not fetched anew.
 */
import { isOwnCode } from '#base/identity'
import { dotted } from '#base/lines'
import { sessionVars } from '#base/vars'
import { showPopup } from '#frame/popups'
import { toastAlert } from '#frame/toast'
import { html, nothing, state, t } from '#frame/view'
import type { Id } from '#server/read'
import { askRemark } from '#ui/askRemark'
import { dayName } from '#ui/dayName'
import { facts } from '#ui/facts'
import { HandedPage } from '#ui/handedPage'
import { icon } from '#ui/icon'
import { section } from '#ui/section'
import { Fetched, failedLine } from '#ui/states'
import { goalBadge, weightText } from '../../shared/goalFacts'
import { targetText } from '../../shared/measures'
import { waitingSheet, workflow } from '../workflow'
import { frequencyChoice, questionnaireButton } from './policyControls'
import { taskProgress } from './taskProgress'
import {
  deleteTaskCheckIn,
  type GoalTask,
  type GoalWithTasks,
  getGoalsCreationFrequency,
  getGoalsWorkFlow,
  getGoalTasks,
} from './team.server'

/** One goal with its tasks and their check-ins. */
export default class PmsV3GoalsWithTaskLayout extends HandedPage<SessionVars['selectedGoalsForTask']> {
  protected readonly given = sessionVars.selectedGoalsForTask
  protected readonly list = 'pmsV3dashboard'
  /** That under which a new task is stored. */
  @state() private selectedFrequency: Id = this.given?.frequencyCode ?? ''

  private policy = new Fetched(this, () => getGoalsCreationFrequency(this.handed.apTemplateId))

  private tasks = new Fetched(this, () => getGoalTasks(this.handed, this.handed.selectedGoalsWith.id))

  /**
   * Uses the frequency the goal was handed over with, not `selectedFrequency`: choosing another
   * one here affects new tasks, not whose turn it is on the goal.
   */
  private actors = new Fetched(this, () => {
    const { selectedGoalsWith, apTemplateId, frequencyCode } = this.handed
    return getGoalsWorkFlow(selectedGoalsWith.employeeId, apTemplateId, frequencyCode)
  })

  private get isOwn() {
    return isOwnCode(this.handed.employeeCode)
  }

  /**
   * For the user's own goal the choice is also remembered with its template, and the list of their
   * goals picks it up from there. On a reportee's goal it stays on this page, since it would
   * otherwise overwrite the manager's own choice.
   */
  private onFrequencyChange = (selectedFrequency: Id) => {
    this.selectedFrequency = selectedFrequency
    if (this.isOwn)
      sessionVars.selectedGoalsCreationFrequency = {
        apTemplateId: this.handed.apTemplateId,
        selectedFrequency,
      }
  }

  /**
   * The frequency is passed beside the handed object because that still holds the one the page was
   * opened with. Closing the popup without storing gives no true, and the list is left as it is.
   */
  private async addTaskInGoal(goalId: Id) {
    const { handed: goals, selectedFrequency: frequencyCode } = this
    if (await showPopup('pmsV3CreateTaskCheckIn', { goalId, frequencyCode, goals })) await this.tasks.load()
  }

  /**
   * `from` makes the popup an editor or a check-in; the task goes along whole, so the popup needs
   * no request to fill its fields.
   */
  private async showTask(taskModel: GoalTask, from: 'updateTask' | 'checkIn') {
    if (await showPopup('pmsV3CreateTaskCheckIn', { from, taskModel })) await this.tasks.load()
  }

  /**
   * The request is made in `send`, which receives the remark from the dialog and shows the reply's
   * message or the standard one. The list is loaded again only after `askRemark` gives a truthy
   * answer, so backing out leaves it untouched.
   */
  private async deleteSelectedTask({ taskId }: GoalTask) {
    const title = t('Are you sure you want to delete the task?')
    const question = { title, remark: true, btnText: t('Delete'), isDanger: true }
    const send = async (remark: string) =>
      toastAlert(t((await deleteTaskCheckIn(taskId, remark)) || 'Task deleted.'))
    if (await askRemark(this, question, send)) await this.tasks.load()
  }

  /**
   * An arrow function in a field, because `render` hands it to `map` by itself and it still needs
   * `this` for its buttons.
   */
  private taskCard = (task: GoalTask) => {
    // A missing target or due date gives a falsy part in place of a text. With a target of 10 and
    // a progress of 3, the first part reads "3 of 10".
    const { taskName, target, progress, dueDate } = task
    const detail = [
      target && t('{count} of {total}', { count: progress, total: target }),
      dueDate && `${t('Due')} ${dayName(dueDate)}`,
    ]
    return html`<article class="card" aria-label=${taskName}>
      <button class="item w-100 border-0 bg-transparent text-start" @click=${() => this.showTask(task, 'checkIn')}>
        <span><b>${taskName || t('Task')}</b><small>${dotted(...detail)}</small></span>
        <span class="btn btn-link btn-sm px-0 flex-shrink-0">${t('Check in')}</span>
      </button>
      <div class="px-3">${taskProgress(task)}</div>
      <div class="d-flex gap-2 p-3">
        <button class="btn btn-light btn-sm" @click=${() => this.showTask(task, 'updateTask')}>
          <i class="bi bi-pencil"></i>${t('Edit')}
        </button>
        <button class="btn btn-light btn-sm" @click=${() => this.deleteSelectedTask(task)}>
          <i class="bi bi-trash"></i>${t('Delete')}
        </button>
      </div>
    </article>`
  }

  private goalCard(goal: GoalWithTasks) {
    const { goalName, goalDescription, perspectiveName, weightage, employeeId, employeeName } = goal
    // Undefined until the policy has loaded. The frequency choice waits for it, but the goal's
    // facts do not, and a failed load gets its own line in the card.
    const { value: policy } = this.policy
    return html`<section class="card">
      <div class="card-body form">
        <div class="d-flex align-items-start justify-content-between gap-2">
          <div>
            <h2>${goalName}</h2>
            <small>${dotted(!this.isOwn && employeeName, perspectiveName, weightText(weightage))}</small>
          </div>
          ${goalBadge({ ApprovalGoalStatus: goal.approvalStatus })}
        </div>
        ${goalDescription ? html`<p class="m-0">${goalDescription}</p>` : nothing}
        ${facts({ Target: targetText(goal) })}
        ${policy ? frequencyChoice(policy, this.selectedFrequency, this.onFrequencyChange) : nothing}
        ${failedLine(this.policy, t('The frequencies did not load'))}
        ${questionnaireButton(policy, this.isOwn ? undefined : { employeeId, employeeName })}
      </div>
    </section>`
  }

  override render() {
    const goal = this.handed.selectedGoalsWith
    // Comments don't change what this page lists, so the popup's result is not awaited and nothing
    // is loaded again.
    const addCommentInGoal = () =>
      showPopup('pmsV3Comment', { from: 'goalsCheckIn', goalId: goal.id, goalName: goal.goalName })
    return html`
      <main class="app-main">
        ${this.goalCard(goal)} ${waitingSheet(this.actors)}
        ${section(
          { title: t('Tasks') },
          this.tasks.show(tasks => html`<div class="stack">${tasks.map(this.taskCard)}</div>`, {
            empty: {
              icon: icon('list-check'),
              title: t('No tasks yet'),
              text: t('Add the steps that lead to this goal.'),
            },
          }),
        )}
        ${workflow(this.actors)}
      </main>
      <section class="app-actions d-flex gap-2">
        <button class="btn btn-light flex-fill" @click=${addCommentInGoal}>${t('Comments')}</button>
        <button class="btn btn-primary flex-fill" @click=${() => this.addTaskInGoal(goal.id)}>${t('Add Task')}</button>
      </section>`
  }
}
