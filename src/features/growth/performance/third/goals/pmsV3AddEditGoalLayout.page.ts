/*
 * Builds the page on which a sheet's goals are added, deleted, given tasks and sent for approval.
 * The inherited frame provides the sheet, its configuration and the reload, while this class fills
 * in the summary, cards and actions. Whether the sheet is read-only picks between two modes:
 * editing with a send button, or plain cards with at most a button to take the goals back.
 * Deletions and new tasks are followed by a reload instead of a local patch, so the cards show
 * what the server holds.
 */
import { track } from '#device/analytics'
import { confirm, showPopup, tell } from '#frame/popups'
import { toastAlert } from '#frame/toast'
import { html, nothing, t } from '#frame/view'
import { isReadOnly } from '../../shared/container'
import { totalBar } from '../../shared/goalFacts'
import { goalsWithoutTask, tellLacks } from '../../shared/mandatoryTask'
import { pmsReviseGoals } from '../../shared/pms.server'
import { goalsWeight, totalFault } from '../../shared/weightage'
import { isMatrix } from '../openSheet'
import type { GoalSheet, SheetGoal, SheetPerspective } from './goalSheet'
import { pmsV3DeleteGoal } from './goals.server'
import { addingFault, goalSheetFaults, sheetRule } from './rules'
import { SheetFrame } from './sheetFrame'

/** A sheet whose goals are set and sent for approval. Once sent it is only read, or taken back. */
export default class PmsV3AddEditGoalLayout extends SheetFrame {
  protected readonly origin = 'CR_GOAL'

  override init() {
    track('PMS', 'AddGoals', 'AddGoals')
  }

  private addNewGoal(goals: GoalSheet, perspective: SheetPerspective) {
    const fault = addingFault(goals, this.sheet.config)
    if (fault) tell(fault)
    else this.openGoal(perspective)
  }

  private async deleteGoal({ Id }: SheetGoal) {
    const message = t('Are you sure you want to delete this goal? Please confirm.')
    if (!(await confirm({ title: t('Confirm'), message, btnText: t('Delete'), isDanger: true }))) return
    // The reload has to wait for the deletion, or it could still fetch the deleted goal. If the
    // deletion rejects, the reload is skipped.
    await pmsV3DeleteGoal(this.sheet, Id)
    await this.reload()
  }

  private async addTask({ Id: goalId }: SheetGoal) {
    const {
      EmployeeCode: employeeCode,
      APTemplateId: apTemplateId,
      FrequencyCodeId: frequencyCode,
    } = this.sheet
    const goals = { employeeCode, apTemplateId, frequencyCode }
    if (await showPopup('pmsV3CreateTaskCheckIn', { goalId, frequencyCode, goals })) await this.reload()
  }

  private async performFinalAction(goals: GoalSheet) {
    // A falsy result of totalFault becomes an empty array that flat() removes, so the length
    // counts real faults only: two sheet faults and a correct total give 2, not 3. Without the
    // fallback, a correct total would block sending.
    const faults = [...goalSheetFaults(goals, this.sheet.config), totalFault(goals) || []].flat()
    const idle = goalsWithoutTask(goals.Perspectives)
    if (faults.length || idle.length) {
      // When a goal comes back, its task popup opens directly. Sending is not resumed afterwards;
      // the user has to press the button again, which repeats the checks on the reloaded goals.
      const goal = await tellLacks(faults, idle)
      return goal && this.addTask(goal)
    }
    if (!(await this.ask('Send the goals for approval?', 'Send'))) return
    await this.variant.send(this.overall)
    toastAlert(t('Goals send for approval successfully.'), 4000)
    // The signal may have aborted during the request; the toast still appears then, but the page
    // no longer navigates.
    if (!this.signal.aborted) this.variant.leave()
  }

  private revise = async () => {
    if (!(await this.ask('Take the goals back to revise them?', 'Revise'))) return
    await pmsReviseGoals(this.sheet)
    toastAlert(
      t('Goals flow revised successfully. Please update goals from pending list and submit again.'),
      4000,
    )
    if (!this.signal.aborted) history.back()
  }

  protected summary(goals: GoalSheet) {
    return html`${totalBar(goalsWeight(goals))}
    ${isReadOnly(this.sheet) ? nothing : html`<p class="small px-3 pb-3 m-0">${sheetRule(this.sheet.config)}</p>`}
    ${
      isMatrix(this.sheet)
        ? nothing
        : html`<a class="btn btn-light btn-sm mx-3 mb-3" href="#pmsV3ManagerGoalsRoute">${t("Manager's goals")}</a>`
    }`
  }

  private deleteButton = (goal: SheetGoal) => html`<button
    class="btn btn-light btn-sm"
    aria-label=${`${t('Delete')} ${goal.GoalName}`}
    @click=${() => this.deleteGoal(goal)}
  >
    <i class="bi bi-trash"></i>${t('Delete')}
  </button>`

  protected cards(goals: GoalSheet) {
    // Empty perspectives are dropped only when reading. While editing they must stay, because each
    // card carries the add button for its own perspective.
    if (isReadOnly(this.sheet))
      return goals.Perspectives.filter(({ Goals }) => Goals.length).map(one =>
        this.card(goals, one, { buttons: () => undefined }),
      )
    return goals.Perspectives.map(one =>
      this.card(goals, one, { onAdd: () => this.addNewGoal(goals, one), buttons: this.deleteButton }),
    )
  }

  protected actions(goals: GoalSheet) {
    const main = (label: string, run: () => unknown) =>
      html`<button class="btn btn-primary w-100" ?disabled=${!this.isPhaseOpen} @click=${run}>${t(label)}</button>`
    if (!isReadOnly(this.sheet)) return main('Send for approval', () => this.performFinalAction(goals))
    return this.sheet.reviseGoalAllowed ? main('Revise goals', this.revise) : undefined
  }
}
